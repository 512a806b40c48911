/*
 * Describes the small records that other sections and calls build on, so a change here reaches
 * each record that nests one.
 */
#include "player_data/api/wire.h"

#include "base/type.h"

namespace player_data {

// A result without content: there is nothing to read from it.
DESCRIBE(VoidResult) {}

DESCRIBE(UnixTimestampDto) {
  type.FIELD(seconds);
}

DESCRIBE(SingleRewardDto) {
  type.FIELD(rewardTypeItemTypeId).FIELD(amount);
}

DESCRIBE(RewardDto) {
  type.FIELD(type).FIELD(amount);
}

DESCRIBE(LiveOpsRecordDto) {
  type.FIELD(id).FIELD(activatedTimestamp).FIELD(completedTimestamp).FIELD(status);
}

}  // namespace player_data
