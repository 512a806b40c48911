/*
 * Wraps a 64-bit number in a comparable type with a decimal text form.
 */
#pragma once

#include <compare>
#include <cstdint>
#include <string>

#include "base/describe_fwd.h"

namespace base {

// Stored as {"id": n}.
struct Id {
  static void Describe(Describing<Id>& type);

  // Zero, the default, and negative numbers are not valid.
  bool IsValid() const { return Value > 0; }
  auto operator<=>(const Id&) const = default;

  int64_t Value = 0;
};

using SerializableId = Id;

inline std::string TextOf(Id id) {
  return std::to_string(id.Value);
}

}  // namespace base
