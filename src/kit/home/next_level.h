#pragma once

#include <memory>

#include "base/object.h"

namespace levels {
struct LevelData;
}

namespace kit {

// What the play button leads to after the last level, while no end-of-content tournament runs.
class ILevelsCompletedPopup : public virtual base::Object {
 public:
  virtual void Open() = 0;
};

// Publish it when the rounds past the last level begin, go on or end: every play button looks again.
struct NextLevelChangedEvent {};

// Absent if its file is broken. The home screen stands all the same, and the attempt to play says what is wrong.
std::shared_ptr<levels::LevelData> TryGetNextLevel();
bool IsNextLevelABonus();
// The last level is won, and nothing else is there to play just now.
bool IsWaitingForMoreLevels();

}  // namespace kit
