/*
 * Runs a grab as one routine: it waits for the sticky card to come to rest, shoots the arm at the
 * other card and follows that card back if it went to the discard pile. Events are held during the
 * reach and again during the pull. The routine's end, a fast-forward and an undo all lead to End.
 */
#include "special_cards/sticky_hand/sticky_arm.h"

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "special_cards/common/beam.h"
#include "special_cards/common/card_effects.h"

namespace special_cards {

using namespace engine;
using board::CardController;

DESCRIBE(StickyArm) {
  type.FIELD(arm).FIELD(handAnimator).FIELD(burstVfxTemplet).FIELD(grabDuration);
}
COMPONENT(StickyArm);

void StickyArm::Grab(CardController& stickyCard, CardController& otherCard, std::function<void()> onHandLeaves) {
  handLeaves = std::move(onHandLeaves);
  HoldEvents();
  Start(Activate(&stickyCard, &otherCard));
}

base::Routine StickyArm::Activate(Ref<CardController> stickyCard, Ref<CardController> otherCard) {
  constexpr float secondsAfterLanding = 0.2f;
  // The point is fixed before the waits, so the reach has a goal even if the other card is gone by
  // then.
  const Vec3 target = EffectPointOf(*otherCard);
  while (stickyCard && stickyCard->HasAnimationPending()) co_yield base::nextFrame;
  co_yield Wait::Seconds(secondsAfterLanding);

  LeaveCard();
  arm->Owner().SetActive(true);
  handAnimator->Play("do_grab");
  const Tween reach = arm->Shoot(Place().Position(), target, grabDuration, Easing::OutBack);
  while (reach.IsPlaying()) co_yield base::nextFrame;
  // The release lets the waiting events run, and after one more frame the other card's location
  // tells whether it comes along.
  hold.Release();
  co_yield base::nextFrame;

  const bool comesAlong = otherCard && otherCard->MatLocation() == board::CardMatLocation::DiscardPile;
  if (comesAlong) {
    handAnimator->Play("do_grab_2");
    audio::AudioEvents::StickyCardGrabs.Trigger();
    Mat().ShowEffect(burstVfxTemplet, target);
    co_yield Pull(otherCard);
  }
  End();
}

// The card flies to the pile by itself, with the hand on it.
base::Routine StickyArm::Pull(Ref<CardController> otherCard) {
  // A show that the other card has begun keeps its own actions.
  if (!Mat().Stalling().IsEventStallingActivated()) HoldEvents();
  while (otherCard && otherCard->HasAnimationPending()) {
    arm->Span(Place().Position(), otherCard->View().LocalAnimationTransform().Position());
    co_yield base::nextFrame;
  }
  Mat().ShowEffect(burstVfxTemplet, Place().Position());
}

void StickyArm::HoldEvents() {
  hold.Take(Mat().Stalling(), {.fastForward = [this] { End(); }, .undo = [this] { End(); }});
}

void StickyArm::LeaveCard() {
  // The callback is emptied before it is called, so it runs once although both Activate and End
  // come here.
  if (handLeaves) std::exchange(handLeaves, {})();
}

void StickyArm::End() {
  LeaveCard();
  StopAll();
  Owner().Destroy();
  // Released last, so that the events it lets through find the routine already stopped.
  hold.Release();
}

}  // namespace special_cards
