#include "player_data/settings/features/chest_for_rank.h"

#include "base/type.h"

namespace player_data {

DESCRIBE(ChestForRank) {
  type.FIELD(rank).FIELD(chestType);
}

}  // namespace player_data
