#pragma once

#include <algorithm>
#include <source_location>
#include <vector>

#include "base/features.h"

namespace base {

using Origin = std::source_location;

// The base of something that many folders add to a list which a lower floor reads. An entry is in the list for as long
// as it lives: at namespace level for good, in a test for that test. It is passed over while the feature in whose
// folder it was made doesn't run, so it may count on that feature's services.
//
//   struct Reminder : base::Registry<Reminder> {
//     Reminder(int order, base::Origin origin = base::Origin::current()) : Registry(origin), order(order) {}
//     int order;
//   };
//   const Reminder raceEnding(40);                      // in the feature's folder
//   for (const Reminder* reminder : Reminder::All())    // below it
template <class Entry>
class Registry {
 public:
  Registry(const Registry&) = delete;
  Registry& operator=(const Registry&) = delete;

  // By `order`, if entries have one. Among equals the linker decides, so nothing may depend on that.
  static std::vector<const Entry*> All() {
    std::vector<const Entry*> entries;
    for (const Registry* entry : Living()) {
      if (Features::Runs(entry->origin)) entries.push_back(static_cast<const Entry*>(entry));
    }
    if constexpr (requires(const Entry& entry) { entry.order; }) {
      std::stable_sort(entries.begin(), entries.end(), [](auto* a, auto* b) { return a->order < b->order; });
    }
    return entries;
  }

 protected:
  explicit Registry(Origin origin) : origin(origin) { Living().push_back(this); }
  ~Registry() { std::erase(Living(), this); }

 private:
  static std::vector<const Registry*>& Living() {
    static std::vector<const Registry*> entries;
    return entries;
  }

  Origin origin;
};

}  // namespace base
