#pragma once

#include "base/enum.h"

namespace engine {

ENUM(QualitySetting, Low = 0, Medium = 1, High = 2)

// How much drawing may cost.
struct Quality {
  // Low emits half the particles.
  static inline QualitySetting level = QualitySetting::Medium;
  // Cameras draw this much smaller, and their picture is stretched. Overlay canvases stay sharp.
  static inline float renderScale = 1;
};

}  // namespace engine
