/*
 * Teaches the automated regular player the race: at home it looks at the race now and then, and it
 * accepts what the race's popups offer.
 */
#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/race/race_popups.h"

namespace race {
namespace {

using app::RegularPlayer;

void LookAtTheRace(RegularPlayer& player) {
  const int onceIn = Services::EpisodeRaceTournament().IsTournamentStarted() ? 4 : 2;
  player.PerhapsTap("EpisodeRaceButton/Dish", "looks at the race", onceIn);
}

bool TakeEveryOffer(RegularPlayer& player) {
  if (!player.SeesPopup<RaceOfferPopup>() && !player.SeesPopup<EpisodeRacePopup>()) return false;
  // The first tap that succeeds ends the chain. The close button comes last, so a popup is closed
  // only if none of the start buttons could be tapped.
  return player.TapAndNote("EpisodeRaceStartPopup/StartButton", "joins a race") ||
         player.TapIfThere("EpisodeRaceWinPopup/StartButton") ||
         player.TapIfThere("EpisodeRaceLosePopup/StartButton") || player.TapIfThere("EpisodeRacePopup/CloseButton");
}

const app::Habit habit("race", {.answer = TakeEveryOffer, .atHome = LookAtTheRace});

}  // namespace
}  // namespace race
