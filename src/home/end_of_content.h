#pragma once

#include "base/object.h"

namespace home {

// What the play button leads to after the last level, while no end-of-content tournament runs.
class ILevelsCompletedPopup : public virtual base::Object {
 public:
  virtual void Open() = 0;
};

// The last level is won, and nothing else is there to play just now.
bool IsWaitingForMoreLevels();

}  // namespace home
