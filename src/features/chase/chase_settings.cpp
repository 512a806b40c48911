#include "features/chase/chase_settings.h"

#include "base/believable.h"
#include "base/type.h"

namespace chase {

SETTINGS_SECTION(EpisodeChaseSettings);
SETTINGS_SECTION(EpisodeChaseVisualSettings);

DESCRIBE(EpisodeChaseSettings) {
  type.FIELD(featureEnabled).FIELD(eventAvailableFromLevel).FIELD(scheduleConfig).FIELD(chaseLevelsCount);
  type.FIELD(numPlayers).FIELD(botSettings);
}
LIMITS(EpisodeChaseSettings, {"chaseLevelsCount", 0, 100}, {"numPlayers", 0, 20});

DESCRIBE(EpisodeChaseVisualSettings) {
  type.FIELD(chestVisuals).FIELD(winRaceAutoCollectRewardsDelay).FIELD(participantProgressBarAnimationTime);
}

}  // namespace chase
