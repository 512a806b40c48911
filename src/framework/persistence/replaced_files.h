#pragma once

#include <functional>

#include "base/subscription.h"

namespace framework {

// Called after each save that this thread puts on the disk. Tests stop the game's world there.
base::Subscription AfterEachReplacedFile(std::function<void()> watcher);

}  // namespace framework
