#pragma once
// How tracking writes several values in one: each as it would stand alone.

#include <functional>
#include <string>
#include <vector>

#include "telemetry/generic_tracking.h"

namespace telemetry {

// 3,5,10. `read` takes the value from an entry.
template <class Entries, class Read = std::identity>
std::string Joined(const Entries& entries, Read read = {}) {
  std::vector<std::string> texts;
  for (const auto& entry : entries) texts.push_back(Argument(std::invoke(read, entry)).text);
  return base::Join(texts, ",");
}

// [3,5,10]
template <class Entries, class Read = std::identity>
std::string Listed(const Entries& entries, Read read = {}) {
  return "[" + Joined(entries, read) + "]";
}

}  // namespace telemetry
