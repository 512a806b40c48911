/*
 * Teaches the simulated regular player how to deal with the season pass. A static Habit hands over
 * two functions: one answers the feature's popups with a single tap, the other may open the pass
 * from home when a reward is waiting.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/season_pass/screens/end_popups.h"
#include "features/season_pass/screens/explaining_popups.h"
#include "features/season_pass/screens/season_pass_popup.h"
#include "features/season_pass/season_pass_service.h"

namespace season_pass {
namespace {

using app::RegularPlayer;

void VisitTheFair(RegularPlayer& player) {
  const SeasonPassService& pass = Services::SeasonPass();
  // Joining is tested first, so the season is asked about rewards only for a player who is in it.
  if (!pass.HasJoinedSeason() || !pass.CurrentSeason().CanClaimAnyReward()) return;
  player.PerhapsTap("SeasonPassButton/Dish", "visits the fair", 2);
}

// They claim what is in sight. The rest comes with the season's end.
bool AnswerThePopups(RegularPlayer& player) {
  if (player.SeesPopup<SeasonPassIntroPopup>()) return player.TapIfThere("SeasonIntroPopup/ContinueButton");
  if (player.SeesPopup<SeasonPassInfoPopup>()) return player.TapIfThere("SeasonInfoPopup/DoneButton");
  if (player.SeesPopup<SeasonPassBonusRewardOpeningPopup>()) return player.TapIfThere("BankPopup/OpenButton");
  if (player.SeesPopup<SeasonPassCardBackSalePopup>()) return player.TapIfThere("CardBackSalePopup/SkipButton");
  // Reached only when none of the popups above is seen, as each of those returns its own tap's
  // result, even a false one.
  return player.SeesPopup<SeasonPassPopup>() && player.TapIfThere("SeasonPassPopup/ClaimButton");
}

const app::Habit habit("season_pass", {.answer = AnswerThePopups, .atHome = VisitTheFair});

}  // namespace
}  // namespace season_pass
