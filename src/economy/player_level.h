#pragma once

#include <cstdint>

namespace economy {

// The player's place among the main levels. Prices and unlocks follow this one.
int32_t MainLevelOrdinal();
// The place in the progression in force, which goes on counting after the last main level.
int32_t CurrentLevelOrdinal();

}  // namespace economy
