#pragma once

#include <vector>

#include "engine_support/screen/screen_position.h"

namespace tutorials {

// Where the words and pictures are that the player has before them: those of the newest popup, or else of the scene.
// What matters more is listed more than once.
std::vector<engine_support::UiRect> ThingsInFront();

}  // namespace tutorials
