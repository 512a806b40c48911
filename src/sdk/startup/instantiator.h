#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "base/handlers.h"
#include "sdk/ystra_module.h"

namespace sdk {

using ModuleFactory = std::function<std::unique_ptr<IYstraModule>(const Needs&)>;

// Creates each module after those that it needs, and disposes them in the reverse order. A disposed module stays in
// memory for as long as this lives, so that who still holds it finds it unavailable rather than gone.
class YstraInstantiator {
 public:
  ~YstraInstantiator() { DisposeAll(); }

  // Replaces an earlier factory of the module.
  void RegisterModule(ModuleId id, ModuleFactory factory);

  // Does nothing for a module that was created before. One without a factory stays absent, but what it needs is made.
  void InitializeInstance(ModuleId id);
  IYstraModule* Find(ModuleId id) const { return SlotOf(id).module; }
  bool IsModuleInitialized(ModuleId id) const { return SlotOf(id).wasCreated; }

  // Disposes a created module now and forgets its factory.
  void EarlyDispose(ModuleId id);
  void DisposeAll();

  base::Handlers<ModuleId> RegisterTypeCompleted;
  base::Handlers<ModuleId> InitializingTypeCompleted;

 private:
  struct ModuleSlot {
    ModuleFactory factory;
    IYstraModule* module = nullptr;
    bool wasCreated = false;
  };

  ModuleSlot& SlotOf(ModuleId id) { return slots[static_cast<size_t>(id)]; }
  const ModuleSlot& SlotOf(ModuleId id) const { return slots[static_cast<size_t>(id)]; }

  std::array<ModuleSlot, moduleCount> slots;
  std::vector<std::unique_ptr<IYstraModule>> created;
};

}  // namespace sdk
