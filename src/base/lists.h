#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/errors.h"

namespace base {

// An ArgumentOutOfRangeError outside the list.
template <class List>
auto& At(List& list, int64_t index) {
  if (index < 0 || index >= static_cast<int64_t>(list.size())) {
    throw ArgumentOutOfRangeError(
        "index", "Index " + std::to_string(index) + " is outside a list of " + std::to_string(list.size()) + ".");
  }
  return list[index];
}

// The first element whose member has this value, or null: FindBy(rows, &Row::rank, 3).
template <class List, class Member, class Value>
auto FindBy(List& list, Member member, const Value& value) -> decltype(&*list.begin()) {
  for (auto& element : list) {
    if (std::invoke(member, element) == value) return &element;
  }
  return nullptr;
}

}  // namespace base
