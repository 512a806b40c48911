#pragma once

#include "contracts/levels/level_progression_service.h"
#include "levels/data/level_data.h"

namespace rewards {

// Boosters would spoil a lesson on the board.
inline bool HasCoreTutorial(const levels::LevelData& level) {
  const auto* lessons = Services::TryGetService<levels::ICoreTutorialLevels>();
  return lessons && lessons->HasCoreTutorial(level.uniqueId);
}

}  // namespace rewards
