#pragma once

#include <optional>

#include "framework/collections/limited_queue.h"
#include "levels/level_provider.h"
#include "levels/progression/level_progression_settings.h"

namespace levels {

// After a run of hard levels it has one level shown as easier, whatever it is.
class UserFacingLevelDifficultyHandler {
 public:
  // Looks back over the levels before the current one.
  UserFacingLevelDifficultyHandler(int32_t levelIndex, ILevelProvider& levelProvider,
                                   const ILevelProgressionSettings& settings);

  // Absent while a level is shown as what it is.
  std::optional<LevelDifficulty> UserFacingLevelDifficulty() const { return shown; }
  void OnLevelLeft(LevelDifficulty difficulty) { Check(difficulty, true); }

 private:
  void Check(LevelDifficulty difficulty, bool counts);

  LevelDifficultySequenceThreshold threshold;
  LevelDifficulty firstLowerDifficulty;
  // How hard the levels of the run were.
  framework::LimitedQueue<LevelDifficulty> previousLevelDifficulties;
  std::optional<LevelDifficulty> shown;
};

}  // namespace levels
