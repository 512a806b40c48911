/*
 * Plays the opening of a mystery card: the mark's clip runs while the events are held, then the
 * replacing effect is shown and the events go on. If the wait is cut short, the fast-forward
 * callback shows that effect at once. An undo leaves a flag behind for the next finished intro,
 * which then stays silent, because the undo has already played the appearing sound.
 */
#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/mystery/mystery_card.h"
#include "special_cards/common/blocker_card_controller.h"
#include "special_cards/common/clips.h"
#include "special_cards/common/skippable_clear.h"

namespace special_cards {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// The question mark fades while the events wait, and behind a puff the hidden card takes this one's place.
class MysteryCardBlockerController final : public BlockerCardControllerOf<MysteryCard> {
 public:
  static void Describe(base::Describing<MysteryCardBlockerController>& type);

  void UndoTriggerBlockerOnce() override {
    BlockerCardController::UndoTriggerBlockerOnce();
    mark->Play("Wonder");
  }

 private:
  void OnIntroAnimationFinished() override {
    // The flag is cleared here even if the other conditions fail, so one undo silences one intro
    // at most.
    const bool isBackFromUndo = std::exchange(undoTriggered, false);
    if (IsBlockerActive() && Simulator().HasStarted() && !isBackFromUndo) AudioEvents::MysteryCardAppear.Trigger();
  }

  base::Routine TriggerBlockerFlow() override {
    AudioEvents::MysteryCardTap.Trigger();
    HoldEvents({.fastForward = [this] { FastForwardMysteryCardActivation(); }});
    co_yield PlayClip(*mark, "Open");
    InstantiateVfx(replaceCardEffectTemplet, false);
    ReleaseEvents();
  }

  base::Routine UndoTriggerBlockerFlow() override {
    AudioEvents::MysteryCardAppear.Trigger();
    undoTriggered = true;
    co_return;
  }

  void FastForwardMysteryCardActivation() {
    InstantiateVfx(replaceCardEffectTemplet, false);
    // A hidden squatter has a delayed clear of its own, which must be told to skip as well, or it
    // would still wait after the hurry.
    if (Card()->HiddenCard()->Type() != CardType::HoldSlotSquatterCard) return;
    if (const Ref<ISkippableClear> squatter = Mat().Find<ISkippableClear>()) squatter->SetSkipDelayedClear();
  }

  Ref<Animator> mark;
  std::string replaceCardEffectTemplet;
  bool undoTriggered = false;
};

DESCRIBE(MysteryCardBlockerController) {
  type.From<BlockerCardController>().FIELD(mark).FIELD(replaceCardEffectTemplet);
}
COMPONENT(MysteryCardBlockerController);

}  // namespace special_cards
