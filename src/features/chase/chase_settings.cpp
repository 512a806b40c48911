#include "features/chase/chase_settings.h"

#include "base/type.h"

namespace chase {

SETTINGS_SECTION(EpisodeChaseSettings);
SETTINGS_SECTION(EpisodeChaseVisualSettings);

DESCRIBE(EpisodeChaseSettings) {
  type.FIELD(featureEnabled).FIELD(eventAvailableFromLevel).FIELD(scheduleConfig).FIELD(chaseLevelsCount);
  type.FIELD(numPlayers).FIELD(botSettings);
}

DESCRIBE(EpisodeChaseVisualSettings) {
  type.FIELD(chestVisuals).FIELD(winRaceAutoCollectRewardsDelay).FIELD(participantProgressBarAnimationTime);
}

}  // namespace chase
