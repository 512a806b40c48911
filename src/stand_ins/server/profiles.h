#pragma once
// What everybody may know of a player, real or made up.

#include <string>
#include <string_view>

#include "stand_ins/storage/database.h"

namespace stand_ins {

struct PublicFace {
  std::string name;
  int32_t levelIndex = 0;
};

// None for somebody who doesn't exist.
std::optional<PublicFace> FaceOf(Database& database, int64_t coreUserId);

// Whether any of its words is one that others should not have to read.
bool IsRude(std::string_view text);

}  // namespace stand_ins
