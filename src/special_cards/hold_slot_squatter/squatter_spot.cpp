/*
 * Plays the squatter's clips and the view of its streak. Enter compares the new state with the one
 * before, picks the clip for that change and sets the number of filled steps from the enum.
 * KnockOut leaves the stored state alone, and UndoKnockOut takes the idle clip from it.
 * isSquatterActive follows the showing and hiding of the streak view, whose object is switched off
 * by a delayed tween.
 */
#include "special_cards/hold_slot_squatter/squatter_spot.h"

#include "engine/animation/animator.h"
#include "engine/animation/particles.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"

namespace special_cards {
namespace {

using namespace engine;
using State = rules::HoldSlotSquatterState;

std::string_view GetStateName(State state) {
  if (state == State::Appeared) return "hss_idle_01";
  if (state == State::State1) return "hss_idle_02";
  // Inactive and Gone both end at the idle clip of the empty slot.
  return state == State::State2 ? "hss_idle_03" : "hs_Idle";
}

// A name with ">" is a way back, after a broken streak or an undo.
std::string_view GetTransitionName(State from, State to) {
  // From State2 to Appeared gives hss_Idle3>1, from Inactive or Gone to Appeared the intro.
  // Inactive as the target falls to its idle clip.
  switch (to) {
    case State::Appeared:
      if (from == State::State2) return "hss_Idle3>1";
      return from == State::State1 ? "hss_Idle2>1" : "hss_Intro";
    case State::State1:
      return from == State::State2 ? "hss_Idle3>2" : "hss_Idle02";
    case State::State2:
      return from == State::Gone ? "hss_close>3" : "hss_Idle03";
    case State::Gone:
      return "hss_close";
    default:
      return GetStateName(to);
  }
}

}  // namespace

DESCRIBE(HoldSlotSquatterUIStreakView) {
  type.FIELD(bgAnim).FIELD(appearVfxPs).FIELD(steps);
}
COMPONENT(HoldSlotSquatterUIStreakView);

void HoldSlotSquatterUIStreakView::PlayAnim(bool isOn) {
  bgAnim->Play(isOn ? "hss_streak_on" : "hss_streak_off");
}

void HoldSlotSquatterUIStreakView::PlayAppearVfx() {
  appearVfxPs->Restart();
}

void HoldSlotSquatterUIStreakView::SetStreak(int filledSteps) {
  // With 2 filled steps those at 0 and 1 are on and the rest off. Zero or a negative number turns
  // all off.
  for (int step = 0; step < std::ssize(steps); ++step) steps[step]->SetActive(step < filledSteps);
}

DESCRIBE(SquatterSpot) {
  type.FIELD(squatterAnimator).FIELD(streakView).FIELD(gumHit).FIELD(uIStreakViewDelay);
}
COMPONENT(SquatterSpot);

void SquatterSpot::Enter(State state) {
  if (state == currSquatterState) return;
  const State before = std::exchange(currSquatterState, state);
  squatterAnimator->Play(GetTransitionName(before, state));
  // The distance from Appeared in the enum is the number of filled steps, so this relies on the
  // enum's order. Only a move up by exactly one beyond Appeared counts as a hit and bursts the
  // gum; a way back or a jump does not.
  const int steps = static_cast<int>(state) - static_cast<int>(State::Appeared);
  if (steps > 0 && static_cast<int>(state) - static_cast<int>(before) == 1) gumHit->Restart();

  const bool isPresent = state != State::Inactive && state != State::Gone;
  if (isPresent && !isSquatterActive) ShowStreakView();
  // On Gone the view stays for the delay, so the last step set below can still be seen.
  if (!isPresent && isSquatterActive) HideStreakView(state == State::Gone ? uIStreakViewDelay : 0);
  streakView->SetStreak(steps);
}

void SquatterSpot::Laugh() {
  if (currSquatterState == State::Appeared) squatterAnimator->Play("hss_nahnah");
}

void SquatterSpot::KnockOut() {
  squatterAnimator->Play("hss_close");
  gumHit->Restart();
  HideStreakView(0);
}

void SquatterSpot::UndoKnockOut() {
  // Enter would return at once, since the state has not changed.
  squatterAnimator->Play(GetStateName(currSquatterState));
  ShowStreakView();
}

void SquatterSpot::ShowStreakView() {
  isSquatterActive = true;
  // A hide that still waits, up to 1.5 seconds by default, would switch the view off again after
  // it has come back.
  Tweens::KillOf(*streakView);
  streakView->Owner().SetActive(true);
  streakView->PlayAnim(true);
  streakView->PlayAppearVfx();
}

void SquatterSpot::HideStreakView(float delay) {
  isSquatterActive = false;
  streakView->PlayAnim(false);
  Tweens::After(delay, [view = streakView] { view->Owner().SetActive(false); }).Bind(streakView);
}

}  // namespace special_cards
