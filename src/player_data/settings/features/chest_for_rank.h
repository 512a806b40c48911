#pragma once

#include <cstdint>

#include "base/describe_fwd.h"
#include "contracts/economy/chest_type.h"

namespace player_data {

struct ChestForRank {
  static void Describe(base::Describing<ChestForRank>& type);

  int32_t rank = 0;
  economy::ChestType chestType{};
};

}  // namespace player_data
