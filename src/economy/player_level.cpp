/*
 * Answers two level ordinals, each read afresh from its own progression service.
 */
#include "economy/player_level.h"

#include "contracts/levels/level_progression_service.h"

namespace economy {

int32_t MainLevelOrdinal() {
  return Services::LevelProgression().LevelOrdinal();
}

int32_t CurrentLevelOrdinal() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

}  // namespace economy
