/*
 * Teaches the simulated regular player to open the journey map now and then, and to work through
 * its popups until the map closes.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "engine/testing/finger.h"
#include "features/globe_trotting/journey_popup.h"
#include "kit/celebration/celebration_popup.h"

namespace globe_trotting {
namespace {

using app::RegularPlayer;

void LookAtTheMap(RegularPlayer& player) {
  player.PerhapsTap("GlobeTrottingButton/Dish", "looks at the journey", 6);
}

// The close button also claims the goal.
bool AnswerThePopups(RegularPlayer& player) {
  if (player.SeesPopup<GlobeTrottingStartPopupHard>()) return player.TapIfThere("GlobeTrottingStartPopupHard/GoButton");
  const auto map = GlobeTrottingPopupBase::Find();
  if (!map) return false;
  // The map waits for this party and is not at rest meanwhile, so the close button is left for a
  // later turn.
  if (player.SeesPopup<kit::CelebrationPopup>()) engine::Finger::Tap(engine::Vec2(20));
  return map->IsAtRest() && player.TapIfThere("JourneyControls/CloseButton");
}

const app::Habit habit("globe_trotting", {.answer = AnswerThePopups, .atHome = LookAtTheMap});

}  // namespace
}  // namespace globe_trotting
