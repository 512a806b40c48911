/*
 * Rounds doubles, halves to even, and compares floats by their relative distance.
 */
#include "base/numbers.h"

#include <algorithm>
#include <cmath>

#include "base/errors.h"

namespace base {

void ThrowOverflow() {
  throw OverflowError("Arithmetic operation resulted in an overflow.");
}

double RoundToEven(double value) {
  return std::nearbyint(value);
}

double RoundToEven(double value, int decimals) {
  const double scale = std::pow(10.0, decimals);
  // From 1e16 on a double has no fraction to round; not-a-number also comes back as it is.
  return std::abs(value) < 1e16 ? RoundToEven(value * scale) / scale : value;
}

int32_t RoundToInt(double value) {
  return Truncate<int32_t>(RoundToEven(value));
}

int32_t CeilToInt(double value) {
  return Truncate<int32_t>(std::ceil(value));
}

bool NearlyEqual(float a, float b) {
  const float tolerance = 1e-6f * std::max(std::abs(a), std::abs(b));
  // The floor makes 0 equal to 0, where the tolerance is 0.
  return std::abs(b - a) < std::max(tolerance, 8 * std::numeric_limits<float>::denorm_min());
}

}  // namespace base
