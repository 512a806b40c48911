#pragma once

#include <fmt/core.h>

#include <utility>

#include "base/enum.h"
#include "native/record.h"

namespace stand_ins {

// An argument as the record of calls shows it: texts bare, "null" for what is absent, {fields} and [elements].
template <class T>
std::string CallText(const T& value) {
  std::string parts;
  [[maybe_unused]] auto add = [&parts, separator = ""](const auto& part) mutable {
    parts += std::exchange(separator, ", ") + CallText(part);
  };
  if constexpr (native::Record<T>) {
    value.VisitFields([&](const auto&... fields) { (add(fields), ...); });
    return "{" + parts + "}";
  } else if constexpr (native::List<T>) {
    for (const auto& element : value) add(element);
    return "[" + parts + "]";
  } else if constexpr (native::Reference<T> || std::is_same_v<T, native::Text>) {
    return value ? CallText(*value) : "null";
  } else if constexpr (base::NamedEnum<T>) {
    return base::TextOf(value);
  } else if constexpr (std::is_enum_v<T>) {
    return std::to_string(static_cast<int64_t>(value));
  } else if constexpr (std::is_pointer_v<T>) {
    return value ? "pointer" : "null";
  } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
    return fmt::format("{}", value);
  } else {
    return "callback";
  }
}

}  // namespace stand_ins
