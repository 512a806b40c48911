/*
 * Makes the simulated regular player tap NotNowButton when the review popup is in sight, and
 * reports whether it did.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/rate_us/rate_us_popup.h"

namespace rate_us {
namespace {

bool PutItOff(app::RegularPlayer& player) {
  return player.SeesPopup<RateUsPopup>() && player.TapIfThere("NotNowButton");
}

const app::Habit habit("rate_us", {.answer = PutItOff});

}  // namespace
}  // namespace rate_us
