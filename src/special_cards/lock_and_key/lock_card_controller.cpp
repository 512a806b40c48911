#include "board/cards/card_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/lock_and_key/lock_and_key_cards.h"

namespace special_cards {

namespace AudioEvents = audio::AudioEvents;

class LockCardController final : public board::CardControllerOf<rules::LockCard> {
 public:
  static void Describe(base::Describing<LockCardController>& type);

  void TriggerCannotPlayACard() override {
    AudioEvents::LockCardTap.Trigger();
    CardController::TriggerCannotPlayACard();
  }

 private:
  // During the deal it is silent; later it has come back by an undo, or out of a mystery card.
  void OnActivate() override {
    sprungLock->SetSprite(sprungSprites.at(static_cast<size_t>(Card()->Color())));
    if (Simulator().HasStarted()) AudioEvents::LockCardAppear.Trigger();
  }

  // What rises from the card when it bursts, by LockAndKeyColor.
  engine::Ref<engine::SpriteRenderer> sprungLock;
  std::vector<engine::Ref<engine::Sprite>> sprungSprites;
};

DESCRIBE(LockCardController) {
  type.From<board::CardController>().FIELD(sprungLock).FIELD(sprungSprites);
}
COMPONENT(LockCardController);

}  // namespace special_cards
