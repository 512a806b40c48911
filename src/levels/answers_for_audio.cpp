/*
 * Gives the audio side three questions about the levels that it can ask without depending on them.
 * Each answer looks its service up when it is asked, and falls back to false or 0 while there is
 * none.
 */
#include "base/errors.h"
#include "contracts/audio/game_situation.h"
#include "contracts/levels/level_progression_service.h"
#include "levels/data/level_data.h"

namespace levels {
namespace {

bool IsBonusLevel() {
  auto* progression = Services::TryGetService<ILevelProgressionService>();
  try {
    const std::shared_ptr<LevelData> level = progression ? progression->LevelData() : nullptr;
    return level && level->Type == rules::LevelType::Bonus;
  } catch (const base::Error&) {
    // A broken file is reported when the player wants to play it.
    return false;
  }
}

int LevelOrdinal() {
  const auto* progression = Services::TryGetService<ICurrentLevelProgressionService>();
  return progression ? progression->LevelOrdinal() : 0;
}

bool HasReachedEndOfContent() {
  const auto* progression = Services::TryGetService<ILevelProgressionService>();
  return progression && progression->HasReachedEndOfContent();
}

// Built during static initialization, before services can be counted on, so the lambda stores only
// function pointers and calls nothing.
const audio::SituationAnswers answers([](audio::GameSituation& situation) {
  situation.isBonusLevel = &IsBonusLevel;
  situation.levelOrdinal = &LevelOrdinal;
  situation.hasReachedEndOfContent = &HasReachedEndOfContent;
});

}  // namespace
}  // namespace levels
