#pragma once

#include <cstdint>

namespace engine {

// The clocks of the frame loop, in seconds. Only `Loop::Step` moves them.
struct Time {
  static constexpr float fixedDelta = 0.02f;
  // A longer frame counts as this long for scaled time.
  static constexpr float longestDelta = 1.0f / 3;

  static float Delta();
  static float UnscaledDelta();
  static float Now();
  static float FixedNow();
  // Unscaled, since the start.
  static float RealNow();
  // The same two without the rounding that hours of play bring to a float.
  static double ExactNow();
  static double ExactRealNow();
  // Real time for telling taps apart. A frame that hangs counts as `longestDelta`: what is read after it may have been
  // done at its beginning, and nothing new was seen meanwhile.
  static double ExactSeenNow();
  static int64_t Frame();

  static float Scale();
  static void SetScale(float scale);
};

}  // namespace engine
