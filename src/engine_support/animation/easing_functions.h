#pragma once

#include <functional>

namespace engine_support {

using EasingCurve = std::function<float(float progress)>;

// A curve and its mirror image about the centre.
struct EasingFunction {
  static EasingFunction FromEaseIn(EasingCurve easeIn);
  static EasingFunction FromEaseOut(EasingCurve easeOut);

  EasingCurve EaseIn;
  EasingCurve EaseOut;
};

struct EasingFunctions {
  static float Linear(float progress) { return progress; }
  static const EasingFunction Quadratic;
  static const EasingFunction Cubic;
  static const EasingFunction SinEaseOut;
  // Its ease-out rises to 1 at the middle and falls back to 0.
  static const EasingFunction BounceEasing;
  static const EasingFunction EaseOutBack;
};

}  // namespace engine_support
