#pragma once

#include "base/routine.h"

namespace kit {

// What nearly every feature's service begins with. After it the saves are those that count, the settings have their
// overrides from server, experiments and catalog, and level, inventory, rewards and payments can be used.
base::Routine WaitForThePlayer();

}  // namespace kit
