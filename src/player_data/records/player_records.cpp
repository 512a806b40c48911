/*
 * Describes the fields of the player's small records by their member names; a field that isn't
 * listed here is no part of the description.
 */
#include "player_data/records/player_records.h"

#include "base/type.h"

namespace player_data {

DESCRIBE(PlayerApplicationData) {
  type.FIELD(dataVersion).FIELD(ApplicationAlreadyRun);
}

DESCRIBE(PlayerCustomizationData) {
  type.FIELD(Name).FIELD(AvatarId).FIELD(SelectedCardBackId);
}

DESCRIBE(PlayerSettingsCacheData) {
  type.FIELD(CachedJsonOverrides);
}

DESCRIBE(LocalOverridesData) {
  type.FIELD(Overrides);
}

}  // namespace player_data
