#pragma once

#include "board/cards/card_controller.h"
#include "rules/special/ufo/ufo_cards.h"

namespace engine {
class Sprite;
class SpriteRenderer;
}  // namespace engine

namespace special_cards {

// The card on which a crashed saucer lies. Fields: wreck, smoke, lampSprites (by the number of lamps that are lit).
class UfoCrashSiteCardController final : public board::CardControllerOf<rules::UfoCrashCard> {
 public:
  static void Describe(base::Describing<UfoCrashSiteCardController>& type);

  // The last repair card lights the last lamp, however many there were.
  void ShowWreck(int repairCardsLeft);
  void HideWreck();
  void TriggerCannotPlayACard() override;

 private:
  void OnActivate() override;

  engine::Ref<engine::SpriteRenderer> wreck;
  engine::Ref<engine::SceneObject> smoke;
  std::vector<engine::Ref<engine::Sprite>> lampSprites;
};

}  // namespace special_cards
