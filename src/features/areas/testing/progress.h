#pragma once
// For stories and gallery entries in which the game runs and the home screen stands.

#include <cstdint>

#include "engine/core/object.h"

namespace areas {

class AreaView;

// Puts the player into that area with its first tasks done, and shows it.
void SetProgress(int32_t areaIndex, int32_t tasksDone);
engine::Ref<AreaView> HomePostcard();
// On all tasks that are done, by the player's record.
int64_t EnergySpent();

}  // namespace areas
