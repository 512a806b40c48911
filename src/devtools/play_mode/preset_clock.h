#pragma once

#include "base/time.h"

namespace devtools {

struct CustomPlayModeSettings;

// From now to the preset's moment. A moment that doesn't exist is an error that names the field.
base::TimeSpan TimeOffset(const CustomPlayModeSettings& preset);

}  // namespace devtools
