#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

#include "base/enum.h"
#include "base/errors.h"

namespace framework {

// An enumeration's values and names, worked out once. For any thread.
struct EnumCache {
  // Ascending.
  template <base::NamedEnum E>
  static const std::vector<E>& GetValues() {
    static const std::vector<E> values = base::ValuesOf<E>();
    return values;
  }

  // Alphabetical, and so not parallel to the values.
  template <base::NamedEnum E>
  static std::vector<std::string_view> GetNames() {
    std::vector<std::string_view> names;
    for (const auto& entry : base::NamesOf<E>().Entries()) names.push_back(entry.name);
    std::sort(names.begin(), names.end());
    return names;
  }

  // Unlike base::TextOf, it fails for a value without a name.
  template <base::NamedEnum E>
  static std::string_view ToStringCached(E value) {
    const std::string_view name = base::NamesOf<E>().NameOf(static_cast<int64_t>(value));
    if (name.empty()) throw base::KeyNotFoundError("Key not found: " + base::TextOf(value));
    return name;
  }
};

}  // namespace framework
