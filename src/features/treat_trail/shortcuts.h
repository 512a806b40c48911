#pragma once

#include <functional>

#include "features/treat_trail/treat_trail_settings.h"

namespace treat_trail {

// Takes the player to where a step is done. Call it at home, once the trail's popup has been told to close.
using Way = std::function<void()>;

// Empty if the place cannot be reached just now.
Way WayTo(TreatTrailShortcut shortcut);

}  // namespace treat_trail
