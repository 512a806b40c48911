#pragma once
// For headers, since each new feature adds to game_feature.h. Code that needs a value or its name includes that one.

#include <cstdint>

namespace economy {

enum class GameFeature : int32_t;

}  // namespace economy
