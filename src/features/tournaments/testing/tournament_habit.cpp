/*
 * Gives a simulated player two callbacks for tournaments: one looks at the table at home, the
 * other answers the popups. The static habit object at the end joins them under one name.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/tournaments/leagues/leagues_tournament.h"
#include "features/tournaments/screens/streaks_popup.h"
#include "features/tournaments/screens/weekly_popups.h"
#include "features/tournaments/star_tournament.h"

namespace tournaments {
namespace {

using app::RegularPlayer;

void LookAtTheTable(RegularPlayer& player) {
  if (Services::StarTournament().IsTournamentStarted()) ++player.diary["plays in the star tournament"];
  if (Services::LeaguesTournament().IsTournamentStarted()) ++player.diary["plays in a league"];
  player.PerhapsTap("WeeklyTournamentButton/Dish", "looks at the tournament's table", 8);
}

// The first league result or streak popup seen decides the answer: its tap's result is returned at
// once, and the popups below are not tried.
bool AnswerThePopups(RegularPlayer& player) {
  if (player.SeesPopup<LeaguesTournamentEndedPopup>()) return player.TapIfThere("ContinueButton");
  if (player.SeesPopup<StreaksPopup>()) return player.TapIfThere("NextButton");
  return player.SeesPopup<WeeklyTournamentPopupBase>() && player.TapIfThere("Panel/CloseButton");
}

const app::Habit habit("tournaments", {.answer = AnswerThePopups, .atHome = LookAtTheTable});

}  // namespace
}  // namespace tournaments
