#pragma once
// Every way in which a number gets narrower, spelled out.

#include <concepts>
#include <cstdint>
#include <limits>
#include <utility>

namespace base {

constexpr int32_t Low32(int64_t value) {
  return static_cast<int32_t>(static_cast<uint32_t>(value));
}
constexpr int32_t WrapAdd(int32_t a, int32_t b) {
  return Low32(int64_t{a} + b);
}
constexpr int32_t WrapSubtract(int32_t a, int32_t b) {
  return Low32(int64_t{a} - b);
}
constexpr int32_t WrapMultiply(int32_t a, int32_t b) {
  return Low32(int64_t{a} * b);
}

[[noreturn]] void ThrowOverflow();

// An OverflowError when the value doesn't fit.
template <std::integral To, std::integral From>
constexpr To Narrow(From value) {
  if (!std::in_range<To>(value)) ThrowOverflow();
  return static_cast<To>(value);
}

// Toward zero. Beyond the range it is the range's end, and not-a-number is 0.
template <std::integral To>
constexpr To Truncate(double value) {
  using Limits = std::numeric_limits<To>;
  if (value != value) return 0;
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  if (value >= static_cast<double>(Limits::max())) return Limits::max();
  return static_cast<To>(value);
}

// Toward minus infinity, for a positive divisor.
constexpr int64_t FloorDivide(int64_t value, int64_t divisor) {
  return value / divisor - (value % divisor < 0 ? 1 : 0);
}

// To the nearest, halves to even.
double RoundToEven(double value);
double RoundToEven(double value, int decimals);
int32_t RoundToInt(double value);
int32_t CeilToInt(double value);

// Whether they differ by less than a millionth of the larger.
bool NearlyEqual(float a, float b);

}  // namespace base
