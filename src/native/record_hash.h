/*
 * Computes a 32-bit hash of a record from its visited fields. `Hash` puts the fields in order and
 * passes each to `Mix`, which opens lists and optionals and folds in the number that `HashOfValue`
 * gives. An embedded record goes back through `Hash` and counts as one value.
 */
#pragma once

#include <functional>
#include <utility>

#include "native/record.h"

namespace native {

// Agrees with a record's equality. Fields count in the order of their declaration; absent ones are skipped.
template <Record R>
int32_t Hash(const R& record);

namespace detail {

template <class T>
uint32_t HashOfValue(const T& value) {
  if constexpr (Record<T>) {
    return static_cast<uint32_t>(Hash(value));
  } else if constexpr (std::is_pointer_v<T>) {
    return HashOfValue(reinterpret_cast<uintptr_t>(value));
  } else if constexpr (std::is_integral_v<T> && sizeof(T) == 8) {
    // Folds the halves together so that both count: 2^32 + 5 gives 1 ^ 5 = 4.
    return static_cast<uint32_t>(value) ^ static_cast<uint32_t>(value >> 32);
  } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
    return static_cast<uint32_t>(value);
  } else {
    return HashOfValue(std::hash<T>{}(value));
  }
}

template <class T>
void Mix(uint32_t& hash, const T& field) {
  if constexpr (List<T>) {
    // Elements go straight into the running hash, so their order matters and an empty list changes
    // nothing.
    for (const auto& element : field) Mix(hash, element);
  } else if constexpr (Reference<T> || std::is_same_v<T, Text>) {
    if (field) Mix(hash, *field);
  } else {
    // Unsigned arithmetic wraps on overflow. From the seed 2, a field of 5 gives (2 * 397) ^ 5 =
    // 799.
    hash = (hash * 397) ^ HashOfValue(field);
  }
}

}  // namespace detail

template <Record R>
int32_t Hash(const R& record) {
  uint32_t hash = 2;
  record.VisitFields([&](const auto&... fields) {
    std::array<const void*, sizeof...(fields)> declared = {&fields...};
    // Sorting by address restores the order of declaration, even if NATIVE_RECORD is given the
    // fields in another order.
    std::sort(declared.begin(), declared.end(), std::less<>());
    for (const void* next : declared) ((next == &fields ? detail::Mix(hash, fields) : void()), ...);
  });
  return static_cast<int32_t>(hash);
}

}  // namespace native
