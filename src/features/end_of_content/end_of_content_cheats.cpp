/*
 * Adds console commands for the crown tournament and a step that starts a custom play session in a
 * chosen round. The commands pass straight on to the service. The step first works out the round,
 * then moves the player to the end of the main levels, starts the service there and sets the place
 * in the list of rounds.
 */
#include "contracts/devtools/play_mode.h"
#include "features/end_of_content/end_of_content_level_progression.h"
#include "features/end_of_content/end_of_content_service.h"
#include "features/end_of_content/screens/end_of_content_popups.h"
#include "framework/console/command_set.h"
#include "levels/progression/level_progression_settings.h"

namespace end_of_content {
namespace {

using framework::CommandScope;
using framework::Declarations;

EndOfContentService& Rounds() {
  return Services::GetService<EndOfContentService>();
}

const framework::CommandSet cheats("EndOfContentCheats", CommandScope::Home, [](Declarations& add) {
  add.Group("Popups");
  add.Button("Show EndOfContent Survey", [] { EndOfContentSurveyPopup::Open(); }).Order(309);
  add.Group("End Of Content");
  add.Button("Add 10 Crowns", [] { Rounds().CheatAddCrowns(10); }).Guarded("CheatAddCrowns");
  add.Button("End Tournament", [] { Rounds().CheatEndTournament(); }).Guarded("CheatEndTournament").ClosesConsole();
  add.Button("Reset Tournament", [] { Rounds().CheatResetTournament(); }).Guarded("CheatResetTournament");
});

// A preset names a round either as such, or as a level past the last.
const devtools::PlayModeStep preset(30, [](const devtools::CustomPlayModeSettings& settings) {
  levels::LevelProgressionSettings& levels = Settings::LevelProgression();
  // With progression 0 and 1000 main levels, ordinal 1003 is round 3. With progression 1 the
  // ordinal is the round itself.
  const int32_t round = settings.levelOrdinal - (settings.progression == 0 ? levels.LevelsCount() : 0);
  const int32_t listLength = levels.MaxEndOfContentLevelIndex() + 1;
  // Ordinary levels give a round below 1 and are left alone. An empty list must stop here too, as
  // its length divides below.
  if (round < 1 || listLength < 1 || (settings.progression != 0 && settings.progression != 1)) return;
  Services::LevelProgression().SetCurrentLevel(levels.LevelsCount());
  Rounds().CustomPlayModeInitialization(round);
  // Rounds count from 1, places from 0: in a list of 50, round 53 is index 2 in cycle 1.
  Services::GetService<EndOfContentLevelProgressionService>().SetPlace(
      {(round - 1) % listLength, (round - 1) / listLength});
});

}  // namespace
}  // namespace end_of_content
