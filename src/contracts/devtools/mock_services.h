#pragma once

#include "base/registry.h"
#include "framework/context/context.h"

namespace devtools {

// What a feature puts into a tool's MockAppContext in place of its services. At namespace level of a file in testing/:
//
//   const devtools::MockServices mocks([](framework::GameContext& tool) { tool.Add<IDice, MockDice>(); });
struct MockServices : base::Registry<MockServices> {
  explicit MockServices(void (*add)(framework::GameContext&), base::Origin origin = base::Origin::current())
      : Registry(origin), add(add) {}

  void (*add)(framework::GameContext&);
};

}  // namespace devtools
