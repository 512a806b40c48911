/*
 * Reads the floors of the tower from JSON; trollConfigs isn't listed, so JSON can't set it.
 */
#include "player_data/settings/features/reward_ladder_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(DeredIrUravediSettings);

DESCRIBE(DeredIrUravediFloorConfig) {
  type.FIELD(floor).FIELD(rewards);
}

DESCRIBE(DeredIrUravediSettings) {
  type.FIELD(floorConfigs);
}

}  // namespace player_data
