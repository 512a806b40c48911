#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "base/describe_fwd.h"
#include "contracts/economy/chest_type.h"

namespace player_data {

struct ChestForRank {
  static void Describe(base::Describing<ChestForRank>& type);

  int32_t rank = 0;
  economy::ChestType chestType{};
};

// None for a rank without a row.
std::optional<economy::ChestType> FindChest(const std::vector<ChestForRank>& rows, int32_t rank);

}  // namespace player_data
