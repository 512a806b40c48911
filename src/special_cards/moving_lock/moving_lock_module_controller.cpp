/*
 * Moves the jelly locks between cards as the rules' trigger events say. OnMovingLockTriggered
 * stops what the group's lock is doing and starts one of three routines: Appear, Move or Clear.
 * While a lock stands on a card, OnLateUpdate ties it to that card's pose; on a move the routine
 * places the creature itself until it mounts. Move and Clear open the hold for a moment, so that
 * waiting events are shown alongside them.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "player_data/settings/special_card_settings.h"
#include "rules/events/special_card_events.h"
#include "rules/special/moving_lock/moving_lock_blocker_card.h"
#include "special_cards/common/clips.h"
#include "special_cards/common/event_hold.h"
#include "special_cards/moving_lock/moving_lock_card_controller.h"

namespace special_cards {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// Owns the jelly locks, one a group: each melts, slides to its next card in a wavy line and mounts that. All share one
// hold on the events, and every step of a lock ends by releasing it.
class MovingLockModuleController final : public board::MatPart {
 public:
  static void Describe(base::Describing<MovingLockModuleController>& type);

  void Init(DuvedodozSimulator& /*simulator*/) override {
    // The routines keep pointers into movingLocks, so they must end before the map is emptied.
    StopAll();
    hold.Release();
    for (const auto& [group, lock] : std::exchange(movingLocks, {})) lock.creature->Owner().Destroy();
    Listen<&MovingLockModuleController::OnMovingLockTriggered>(this);
  }

 private:
  static constexpr float eventsUnblockTime = 0.01f;
  static constexpr Vec3 overCard{0, 0.004f, 0};
  static constexpr Vec3 overAllCards{0, 1, 0};

  struct MovingLock {
    Ref<Animator> creature;
    // Null while it is on its way or going.
    CardPtr standsOn;
    RoutineHandle step;
    bool isMelted = false;
  };

  void OnMovingLockTriggered(const MovingLockBlockerTriggeredEvent& event) {
    // A current card alone means that the lock goes, a target alone that it appears, and both that
    // it moves.
    const auto* card = As<MovingLockBlockerCard>(event.CurrentCard ? event.CurrentCard : event.TargetCard);
    if (!card) return;
    MovingLock& lock = LockOf(card->GroupId());
    // A stopped step does not reach its own release, so the hold may still be taken; the step
    // started below frees it at its end.
    lock.step.Stop();
    StandOn(lock, nullptr);
    if (!event.TargetCard) {
      lock.step = Start(Clear(&lock));
    } else {
      lock.step = Start(event.CurrentCard ? Move(&lock, event.TargetCard) : Appear(&lock, event.TargetCard));
    }
  }

  MovingLock& LockOf(int groupId) {
    if (!movingLocks.contains(groupId)) {
      const auto templet =
          engine_support::Resource<Template>(movingLockSettings.GetMovingLockTempletAsset(groupId).Path());
      movingLocks[groupId].creature = templet->Instantiate<Animator>(&Owner());
    }
    return movingLocks.at(groupId);
  }

  base::Routine Appear(MovingLock* lock, CardPtr target) {
    co_yield WaitUntilStill(target);
    AudioEvents::BearAppears.Trigger();
    lock->creature->Owner().SetActive(true);
    co_yield Mount(*lock, target);
    hold.Release();
  }

  base::Routine Move(MovingLock* lock, CardPtr target) {
    co_yield WaitUntilStill(target);
    hold.Take(Mat().Stalling());
    AudioEvents::BearMelts.Trigger();
    lock->creature->Owner().SetActive(true);
    // Read before the lock's own flag is set, or it would never be the first. The first waits for
    // its melting; one that starts while another is melted plays the clip but sets off at once,
    // and one stopped on its way is still melted and skips the clip.
    const bool isFirstToMove = std::ranges::none_of(movingLocks, [](const auto& each) { return each.second.isMelted; });
    if (!std::exchange(lock->isMelted, true)) {
      const Wait melting = PlayClip(*lock->creature, "Melt");
      if (isFirstToMove) co_yield melting;
    }
    AudioEvents::BearMoves.Trigger();
    co_yield LetEventsThrough();
    co_yield MoveToTarget(&lock->creature->Place(), target);
    AudioEvents::BearMounts.Trigger();
    co_yield Mount(*lock, target);
    hold.Release();
  }

  // The creature is kept, for an undo.
  base::Routine Clear(MovingLock* lock) {
    AudioEvents::BearRemoved.Trigger();
    lock->isMelted = false;
    // The clip is started here and awaited only below, so that the events let through play during
    // it.
    const Wait going = PlayClip(*lock->creature, "Clear");
    co_yield base::nextFrame;
    co_yield LetEventsThrough();
    co_yield going;
    lock->creature->Owner().SetActive(false);
    hold.Release();
  }

  void StandOn(MovingLock& lock, const CardPtr& card) {
    // The old card is told first, so that a card which is both left and reached ends up carrying
    // the lock.
    if (const auto left = ControllerOf(std::exchange(lock.standsOn, card))) left->SetCarriesLock(false);
    if (const auto reached = ControllerOf(card)) reached->SetCarriesLock(true);
  }

  Ref<MovingLockCardController> ControllerOf(CardRef card) const {
    return Mat().TryGetCardController(card).As<MovingLockCardController>();
  }

  Wait Mount(MovingLock& lock, const CardPtr& card) {
    // FollowCard reads standsOn, so this comes first; the creature is then on the card before the
    // clip starts.
    StandOn(lock, card);
    lock.isMelted = false;
    FollowCard(lock);
    return PlayClip(*lock.creature, "Mount");
  }

  // What has waited for the lock so far is shown together with its way.
  base::Routine LetEventsThrough() {
    hold.Release();
    co_yield Wait::Seconds(eventsUnblockTime);
    hold.Take(Mat().Stalling());
  }

  base::Routine WaitUntilStill(CardPtr card) const {
    const Ref<board::CardController> controller = Mat().TryGetCardController(card);
    while (controller && controller->HasAnimationPending()) co_yield base::nextFrame;
  }

  base::Routine MoveToTarget(Transform* creature, CardPtr target) const {
    const Ref<board::CardController> controller = Mat().TryGetCardController(target);
    if (!controller) co_return;
    // The start is put at height 1 whatever the creature's own height: (3, 0.5, 2) becomes (3, 1,
    // 2). The target is lifted by 1 from where it lies.
    const Vec3 start = creature->Position() * Vec3(1, 0, 1) + overAllCards;
    const Vec3 way = controller->Place().Position() + overAllCards - start;
    // Level and square to the way; a way of no length cannot be normalized and gets no wobble.
    const Vec3 sideways = glm::length(way) > 0.00001f ? glm::cross(glm::normalize(way), Vec3(0, 1, 0)) : Vec3();
    // The last step may stop short of the target; Mount then sets the creature on the card. A
    // duration of 0 skips the slide and its division.
    for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) {
      Rest::Disturb();
      const float progress = std::clamp(moveSpeedCurve.At(elapsed / duration), 0.0f, 1.0f);
      // With the default values the wobble reaches its full 1 unit after a quarter of a second and
      // is back at 0 after half a second.
      const float wobble = amplitude * std::sin(elapsed * frequency * 2 * std::numbers::pi_v<float>);
      creature->SetPosition(start + way * progress + sideways * wobble);
      co_yield base::nextFrame;
    }
  }

  void OnLateUpdate(float /*seconds*/) override {
    for (const auto& [group, lock] : movingLocks) FollowCard(lock);
  }

  void FollowCard(const MovingLock& lock) const {
    const Ref<board::CardController> card = Mat().TryGetCardController(lock.standsOn);
    if (!card) return;
    Transform::Pose pose = card->View().LocalAnimationTransform().WorldPose();
    pose.position += overCard;
    lock.creature->Place().SetWorldPose(pose);
  }

  player_data::MovingLockSettings movingLockSettings;
  float duration = 1;
  float frequency = 1;
  float amplitude = 1;
  Curve moveSpeedCurve;

  // Routines hold pointers to the entries, which in a map stay valid when other groups are added.
  std::map<int, MovingLock> movingLocks;
  EventHold hold{*this};
};

DESCRIBE(MovingLockModuleController) {
  type.FIELD(movingLockSettings).FIELD(duration).FIELD(frequency).FIELD(amplitude).FIELD(moveSpeedCurve);
}
COMPONENT(MovingLockModuleController);

}  // namespace special_cards
