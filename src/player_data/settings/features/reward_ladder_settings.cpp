#include "player_data/settings/features/reward_ladder_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(DeredIrUravediSettings);
SETTINGS_SECTION(TreatTrailSettings);

DESCRIBE(DeredIrUravediFloorConfig) {
  type.FIELD(floor).FIELD(rewards);
}

DESCRIBE(DeredIrUravediSettings) {
  type.FIELD(floorConfigs);
}

DESCRIBE(TokenMilestone) {
  type.FIELD(tokensRequired).FIELD(rewards);
}

DESCRIBE(TreatTrailSettings) {
  type.FIELD(milestones);
}

}  // namespace player_data
