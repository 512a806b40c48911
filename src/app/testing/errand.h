#pragma once
// A way through a feature's screens that asks the server something, and that nobody finds by tapping about: a name must
// be typed, say. At namespace level, in the feature's testing/:
//
//   const app::Errand founding("teams 5: founds one", [] { Walk({"TeamButton/Dish", "CreateTab", "CreateButton"}); });

#include <string_view>

#include "base/registry.h"

namespace app {

// They are run a day apart, in the order of their names. Each begins on a free home screen, and may leave popups open.
struct Errand : base::Registry<Errand> {
  Errand(std::string_view name, void (*run)(), base::Origin origin = base::Origin::current())
      : Registry(origin), order(name), run(run) {}

  std::string_view order;
  void (*run)();
};

}  // namespace app
