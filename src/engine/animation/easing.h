#pragma once

#include "base/enum.h"

namespace engine {

ENUM(Easing, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
     OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
     InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce, Step)

// Exactly 0 up to progress 0 and exactly 1 from progress 1. Step stays at 0 until then.
float Eased(Easing easing, float progress);

}  // namespace engine
