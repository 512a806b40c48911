/*
 * Ties the race's settings to their field names, checks each bot profile as it is read, and finds
 * the row for a tier or a chest. The lookups return pointers into the settings' own lists, so
 * callers must not keep them beyond the settings.
 */
#include "features/race/race_settings.h"

#include "base/errors.h"
#include "base/lists.h"
#include "base/type.h"

namespace race {

SETTINGS_SECTION(EpisodeRaceEventSettings);
SETTINGS_SECTION(EpisodeRaceTournamentSettings);
SETTINGS_SECTION(EpisodeRaceVisualSettings);

DESCRIBE(EpisodeRaceBotSetting) {
  type.FIELD(timePerLevelMinSeconds).FIELD(timePerLevelMaxSeconds).FIELD(winRate);
  // The check needs both bounds, so it runs after the fields are read.
  type.AfterRead<&EpisodeRaceBotSetting::Check>();
}

// Equal bounds pass. Otherwise the defaults go back in before the throw: 121 and 120 become 60 and
// 120, with a win rate of 1, so even a caller that catches the error holds a usable profile.
void EpisodeRaceBotSetting::Check() {
  if (timePerLevelMinSeconds <= timePerLevelMaxSeconds) return;
  *this = {};
  throw base::InvalidDataError("expected a timePerLevelMinSeconds that is not above timePerLevelMaxSeconds");
}

DESCRIBE(EpisodeRaceEventSettings) {
  type.FIELD(eventAvailableFromLevel).FIELD(scheduleConfig).FIELD(eventLengthSeconds);
}

DESCRIBE(EpisodeRaceTierSettingsData) {
  type.FIELD(tier).FIELD(levelsWinStreak).FIELD(numPlayers).FIELD(botSettings);
}

DESCRIBE(EpisodeRaceTournamentSettings) {
  type.FIELD(tierSettings);
}

DESCRIBE(EpisodeRaceVisualSettings) {
  type.FIELD(chestVisuals).FIELD(winRaceAutoCollectRewardsDelay).FIELD(loseRaceAutoRestartTournamentDelay);
  type.FIELD(participantProgressBarAnimationTime);
}

const EpisodeRaceTierSettingsData* EpisodeRaceTournamentSettings::GetSettingsForTier(int32_t tier) const {
  return base::FindBy(tierSettings, &EpisodeRaceTierSettingsData::tier, tier);
}

const rewards::ChestRewardsVisualSettings* EpisodeRaceVisualSettings::GetVisualSettingsFor(
    economy::ChestType chestType) const {
  return base::FindBy(chestVisuals, &rewards::ChestRewardsVisualSettings::chestType, chestType);
}

}  // namespace race
