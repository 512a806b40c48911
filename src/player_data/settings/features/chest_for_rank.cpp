/*
 * Finds the row for a rank and copies its chest type out, so the answer stays valid when the rows
 * change later.
 */
#include "player_data/settings/features/chest_for_rank.h"

#include "base/lists.h"
#include "base/type.h"

namespace player_data {

DESCRIBE(ChestForRank) {
  type.FIELD(rank).FIELD(chestType);
}

std::optional<economy::ChestType> FindChest(const std::vector<ChestForRank>& rows, int32_t rank) {
  const ChestForRank* row = base::FindBy(rows, &ChestForRank::rank, rank);
  return row ? std::optional(row->chestType) : std::nullopt;
}

}  // namespace player_data
