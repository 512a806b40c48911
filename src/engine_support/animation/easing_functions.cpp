/*
 * Builds easing curves in pairs, each from a single formula; the other half is the same curve
 * turned about the centre.
 */
#include "engine_support/animation/easing_functions.h"

#include <cmath>
#include <numbers>

namespace engine_support {
namespace {

// With the square as the curve, 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
EasingCurve Mirrored(EasingCurve curve) {
  return [curve = std::move(curve)](float t) { return 1 - curve(1 - t); };
}

float SineOut(float t) {
  return static_cast<float>(std::sin(t * std::numbers::pi / 2));
}

float ThereAndBack(float t) {
  return t <= 0.5f ? 2 * t : 2 * (1 - t);
}

// Starts at 0 and ends at 1 but passes it on the way: at 0.8, left is -0.2 and the result about
// 1.046.
float BackOut(float t) {
  const float left = t - 1;
  return 1 + 2.70158f * left * left * left + 1.70158f * left * left;
}

}  // namespace

EasingFunction EasingFunction::FromEaseIn(EasingCurve easeIn) {
  return {easeIn, Mirrored(easeIn)};
}

EasingFunction EasingFunction::FromEaseOut(EasingCurve easeOut) {
  return {Mirrored(easeOut), easeOut};
}

const EasingFunction EasingFunctions::Quadratic = EasingFunction::FromEaseIn([](float t) { return t * t; });
const EasingFunction EasingFunctions::Cubic = EasingFunction::FromEaseIn([](float t) { return t * t * t; });
const EasingFunction EasingFunctions::SinEaseOut = EasingFunction::FromEaseOut(&SineOut);
const EasingFunction EasingFunctions::BounceEasing = EasingFunction::FromEaseOut(&ThereAndBack);
const EasingFunction EasingFunctions::EaseOutBack = EasingFunction::FromEaseOut(&BackOut);

}  // namespace engine_support
