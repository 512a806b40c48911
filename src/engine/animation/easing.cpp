#include "engine/animation/easing.h"

#include <array>
#include <cmath>

#include "engine/math/vectors.h"

namespace engine {
namespace {

float Sine(float t) {
  return 1 - std::cos(t * pi / 2);
}
float Squared(float t) {
  return t * t;
}
float Cubic(float t) {
  return t * t * t;
}
float Quart(float t) {
  return Squared(Squared(t));
}
float Quint(float t) {
  return Quart(t) * t;
}
float Expo(float t) {
  return std::exp2(10 * (t - 1));
}
float Circ(float t) {
  return 1 - std::sqrt(1 - t * t);
}
float Elastic(float t) {
  return Expo(t) * std::cos((t - 1) * 2 * pi / 0.3f);
}

// Overshoots by a twentieth: lively, but not rubbery.
float Back(float t) {
  return 2.2f * Cubic(t) - 1.2f * Squared(t);
}

// Four arcs of one parabola, each four times as high as the one before.
float Bounce(float t) {
  const float fall = (1 - t) * 2.75f;
  if (fall < 1) return 1 - Squared(fall);
  if (fall < 2) return 0.25f - Squared(fall - 1.5f);
  if (fall < 2.5f) return 0.0625f - Squared(fall - 2.25f);
  return 0.015625f - Squared(fall - 2.625f);
}

// In the order of the enumeration, which has In, Out and InOut of each.
constexpr std::array families = {&Sine, &Squared, &Cubic, &Quart, &Quint, &Expo, &Circ, &Elastic, &Back, &Bounce};

}  // namespace

float Eased(Easing easing, float progress) {
  if (progress >= 1) return 1;
  if (progress <= 0 || easing == Easing::Step) return 0;
  const size_t index = static_cast<size_t>(easing) - 1;
  if (index / 3 >= families.size()) return progress;
  const auto easeIn = families[index / 3];
  if (index % 3 == 0) return easeIn(progress);
  if (index % 3 == 1) return 1 - easeIn(1 - progress);
  return progress < 0.5f ? easeIn(2 * progress) / 2 : 1 - easeIn(2 - 2 * progress) / 2;
}

}  // namespace engine
