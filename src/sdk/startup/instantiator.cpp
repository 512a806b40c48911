/*
 * Walks a module's needs depth first and creates them before the module itself; the needs must
 * form no cycle, or the recursion would not end.
 */
#include "sdk/startup/instantiator.h"

#include "native/module_table.h"

namespace sdk {

void YstraInstantiator::RegisterModule(ModuleId id, ModuleFactory factory) {
  SlotOf(id).factory = std::move(factory);
  RegisterTypeCompleted(id);
}

void YstraInstantiator::InitializeInstance(ModuleId id) {
  ModuleSlot& slot = SlotOf(id);
  if (slot.wasCreated) return;

  Needs needs;
  for (ModuleId needed : InfoOf(id).needs) {
    InitializeInstance(needed);
    // Absent needs are passed as null, which keeps the positions the same.
    needs.instances.push_back(Find(needed) ? Find(needed)->NativeInstancePtr() : nullptr);
  }
  if (!slot.factory) return;

  if (std::unique_ptr<IYstraModule> module = slot.factory(needs)) {
    slot.module = created.emplace_back(std::move(module)).get();
    // Set only on success, so a factory that threw or returned null is tried again.
    slot.wasCreated = true;
  }
  InitializingTypeCompleted(id);
}

void YstraInstantiator::EarlyDispose(ModuleId id) {
  if (!Find(id)) return;
  Find(id)->Dispose();
  SlotOf(id) = {};
}

void YstraInstantiator::DisposeAll() {
  for (auto module = created.rbegin(); module != created.rend(); ++module) (*module)->Dispose();
  // Keeping wasCreated stops a disposed module from being made anew.
  for (ModuleSlot& slot : slots) slot = {.wasCreated = slot.wasCreated};
}

}  // namespace sdk
