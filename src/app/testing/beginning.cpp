/*
 * Matches names against a story's lists, and runs the registered preparations whose moment has
 * come, in the order the registry yields them.
 */
#include "app/testing/beginning.h"

#include <algorithm>

namespace app {

bool Includes(const std::vector<std::string>& list, std::string_view name) {
  return std::ranges::any_of(list, [name](const std::string& entry) { return entry == name || entry == all; });
}

void Preparation::RunAll(When now, const Beginning& beginning) {
  for (const Preparation* preparation : All()) {
    if (preparation->when == now) preparation->prepare(beginning);
  }
}

}  // namespace app
