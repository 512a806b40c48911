/*
 * Shows how many layers of liquorice still block a card and plays the hit that takes one off.
 * Activation, the end of the intro, a hit and its undo all start with UpdateState, which reads the
 * count from the rules' card, so they share one way of choosing the picture. The flows add only
 * sounds, the camera shake and the burst.
 */
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "framework/logging.h"
#include "rules/special/liquorice/liquorice_blocker_card.h"
#include "special_cards/common/blocker_card_controller.h"

namespace special_cards {

using namespace engine;
namespace AudioEvents = audio::AudioEvents;

// A belt for each layer of liquorice that is left.
class LiquoriceCardController final : public BlockerCardControllerOf<rules::LiquoriceBlockerCard> {
 public:
  static void Describe(base::Describing<LiquoriceCardController>& type);

  void TriggerCannotPlayACard() override {
    if (IsBlockerActive()) AudioEvents::LiquoriceTap.Trigger();
    BlockerCardController::TriggerCannotPlayACard();
  }

 private:
  static constexpr float burstSeconds = 0.76f;

  void OnActivate() override { UpdateState(); }

  void OnIntroAnimationFinished() override {
    UpdateState();
    if (IsBlockerActive()) AudioEvents::LiquoriceAppear.Trigger();
  }

  base::Routine TriggerBlockerFlow() override {
    UpdateState();
    AudioEvents::LiquoriceRemoved.Trigger();
    const auto layersLeft = static_cast<size_t>(Card()->RemainingLevels());
    // With two templets, a hit that leaves one layer uses entry 1 and the last hit entry 0. A
    // count beyond the list ends the flow here, with the new picture and the sound but no shake or
    // burst.
    if (layersLeft >= triggerVfxTemplets.size()) co_return;
    ShakeCamera(0.14f, 0.22f);
    InstantiateVfx(triggerVfxTemplets[layersLeft], false, burstSeconds);
    co_yield base::nextFrame;
  }

  base::Routine UndoTriggerBlockerFlow() override {
    UpdateState();
    AudioEvents::LiquoriceAppear.Trigger();
    co_return;
  }

  void UpdateState() {
    liquoriceImage->Owner().SetActive(IsBlockerActive());
    if (!IsBlockerActive()) return;
    const auto layers = static_cast<size_t>(Card()->RemainingLevels());
    // One layer takes sprite 0 and two take sprite 1. The subtraction needs a count of at least
    // one, which rests on IsBlockerActive above.
    if (layers <= liquoriceStateSprites.size()) return liquoriceImage->SetSprite(liquoriceStateSprites[layers - 1]);
    framework::Log::Warning("Liquorice does not have state with count: " + std::to_string(layers));
    liquoriceImage->SetSprite({});
  }

  Ref<SpriteRenderer> liquoriceImage;
  // For one layer, and for two.
  std::vector<Ref<Sprite>> liquoriceStateSprites;
  // By the number of layers that a hit leaves.
  std::vector<std::string> triggerVfxTemplets;
};

DESCRIBE(LiquoriceCardController) {
  type.From<BlockerCardController>().FIELD(liquoriceImage).FIELD(liquoriceStateSprites).FIELD(triggerVfxTemplets);
}
COMPONENT(LiquoriceCardController);

}  // namespace special_cards
