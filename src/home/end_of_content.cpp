/*
 * Counts the player as waiting once the content has ended, unless a registered end-of-content mode
 * is running.
 */
#include "home/end_of_content.h"

#include "contracts/levels/level_progression_service.h"

namespace home {

bool IsWaitingForMoreLevels() {
  const auto* mode = Services::TryGetService<levels::IEndOfContentMode>();
  return Services::LevelProgression().HasReachedEndOfContent() && !(mode && mode->IsEndOfContent());
}

}  // namespace home
