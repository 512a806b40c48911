/*
 * Tells what the player can play next, from the level progression and the optional end-of-content
 * mode.
 */
#include "kit/home/next_level.h"

#include "base/errors.h"
#include "contracts/levels/level_progression_service.h"
#include "levels/data/level_data.h"

namespace kit {

std::shared_ptr<levels::LevelData> TryGetNextLevel() {
  try {
    return Services::CurrentLevelProgression().LevelData();
  } catch (const base::Error&) {
    // Callers must expect null here; IsNextLevelABonus then answers false.
    return nullptr;
  }
}

bool IsNextLevelABonus() {
  const auto level = TryGetNextLevel();
  return level && level->Type == rules::LevelType::Bonus && !Services::LevelProgression().HasReachedEndOfContent();
}

bool IsWaitingForMoreLevels() {
  const auto* mode = Services::TryGetService<levels::IEndOfContentMode>();
  // A mode that isn't registered counts as one that isn't running.
  return Services::LevelProgression().HasReachedEndOfContent() && !(mode && mode->IsEndOfContent());
}

}  // namespace kit
