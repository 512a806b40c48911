#pragma once

#include <map>

#include "sdk/startup/instantiator.h"

namespace sdk {

class YstraRunConfiguration;

// Whether a module may wait for its first use, where the run configuration asks for that.
enum class Start { Eager, Lazy };

struct ModuleFactories {
  struct Row {
    Start start = Start::Eager;
    ModuleFactory make;
  };

  void Add(ModuleId id, Start start, ModuleFactory make) { rows[id] = {start, std::move(make)}; }

  // In the order of registration, which is that of the ids.
  std::map<ModuleId, Row> rows;
};

// The factories of the modules that the settings switch on. The settings must outlive them: a factory reads them when
// it runs, unless it has captured a value by copy.
ModuleFactories FactoriesFor(const YstraRunConfiguration& settings);

void AddCommerceFactories(ModuleFactories& factories, const YstraRunConfiguration& settings);

}  // namespace sdk
