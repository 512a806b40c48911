/*
 * Lets the simulated player answer the login calendar, trying the streak panel first, then the
 * claim button, then the close button.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"

namespace login_calendar {
namespace {

bool AnswerTheCalendar(app::RegularPlayer& player) {
  return player.TapIfThere("DailyLoginPopup/StreakPanel") || player.TapIfThere("DailyLoginPopup/ClaimButton") ||
         player.TapIfThere("DailyLoginPopup/CloseButton");
}

const app::Habit habit("login_calendar", {.answer = AnswerTheCalendar});

}  // namespace
}  // namespace login_calendar
