/*
 * Takes the chase's reward table from the economy catalog and makes its two settings sections
 * known. The merge step reaches the economy settings when it is run, while the descriptions name
 * the fields that can be filled and the limits bound two of them.
 */
#include "features/chase/chase_settings.h"

#include "base/believable.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"

namespace chase {
namespace {

void LoadEpisodeChase(const economy::SettingsReader& catalog) {
  economy::ReplaceUnlessEmpty(Settings::Economy().episodeChaseRewardSettings,
                              catalog.Table(economy::CatalogGroupId::EpisodeChaseRewardGroup, "rank"));
}

const economy::MergeStep step(180, LoadEpisodeChase);

}  // namespace

SETTINGS_SECTION(EpisodeChaseSettings);
SETTINGS_SECTION(EpisodeChaseVisualSettings);

DESCRIBE(EpisodeChaseSettings) {
  type.FIELD(featureEnabled).FIELD(eventAvailableFromLevel).FIELD(scheduleConfig).FIELD(chaseLevelsCount);
  type.FIELD(numPlayers).FIELD(botSettings);
}
// Both ranges include 0, which is also the default of both fields.
LIMITS(EpisodeChaseSettings, {"chaseLevelsCount", 0, 100}, {"numPlayers", 0, 20});

DESCRIBE(EpisodeChaseVisualSettings) {
  type.FIELD(chestVisuals).FIELD(winRaceAutoCollectRewardsDelay).FIELD(participantProgressBarAnimationTime);
}

}  // namespace chase
