/*
 * Tracks a run of levels whose difficulty is on the configured list and, once the run is long
 * enough, offers a lower difficulty to display. The constructor rebuilds the run by replaying
 * earlier levels through Check, and OnLevelLeft then feeds the same method.
 */
#include "levels/progression/user_facing_level_difficulty_handler.h"

#include <algorithm>

#include "framework/logging.h"

namespace levels {
namespace {

LevelDifficulty OneBelowAll(const std::vector<LevelDifficulty>& difficulties) {
  if (difficulties.empty()) throw base::InvalidOperationError("The level difficulty sequence lists no difficulty.");
  // One step under the lowest listed value, but not below 0: a list of 2 and 3 gives 1.
  return static_cast<LevelDifficulty>(std::max(static_cast<int32_t>(std::ranges::min(difficulties)) - 1, 0));
}

}  // namespace

UserFacingLevelDifficultyHandler::UserFacingLevelDifficultyHandler(int32_t levelIndex, ILevelProvider& levelProvider,
                                                                   const ILevelProgressionSettings& settings)
    : threshold(settings.LevelDifficultySequenceThreshold()),
      firstLowerDifficulty(OneBelowAll(threshold.difficulties)),
      previousLevelDifficulties(threshold.sequenceThreshold) {
  // With index 10 and a threshold of 3 it replays 7, 8 and 9 as the run, then tests 10 without
  // adding it.
  const int64_t first = std::max<int64_t>(int64_t{levelIndex} - threshold.sequenceThreshold, 0);
  try {
    for (int64_t index = first; index <= levelIndex && !shown; ++index) {
      Check(levelProvider.LoadLevelData(static_cast<int32_t>(index))->Difficulty, index != levelIndex);
    }
  } catch (const base::Error&) {
    // One broken level must not keep the game from starting.
    framework::Log::Error(std::current_exception());
  }
}

void UserFacingLevelDifficultyHandler::Check(LevelDifficulty difficulty, bool counts) {
  if (std::ranges::count(threshold.difficulties, difficulty) == 0) {
    previousLevelDifficulties.Clear();
    shown.reset();
  } else if (previousLevelDifficulties.Count() >= previousLevelDifficulties.Limit) {
    // With a threshold of 3, the fourth listed difficulty in a row gets here. The queue is
    // emptied, so a fifth becomes the first of a new run and resets shown.
    previousLevelDifficulties.Clear();
    shown = firstLowerDifficulty;
  } else if (counts) {
    previousLevelDifficulties.Enqueue(difficulty);
    shown.reset();
  }
}

}  // namespace levels
