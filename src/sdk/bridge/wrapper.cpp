/*
 * Handles the life of a native module: binding its entry points, reading its function table and
 * freeing it. Construction runs InstantiateEntryPoint before Adopt, so the free function is known
 * before an instance exists.
 */
#include "sdk/bridge/wrapper.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "sdk/bridge/native_library.h"

namespace sdk {
namespace {

AnyFunction EntryPointOf(ModuleId id, std::string_view ending) {
  return NativeLibrary::Sdk().EntryPoint(fmt::format("ystra_{}_{}", SnakeNameOf(id), ending));
}

}  // namespace

void YstraModule::Dispose() {
  if (!nativeInstancePtr) return;
  // Subscriptions end while the instance and `self` are still alive, because their endings lock
  // Weak() to call the unsubscribe slot.
  for (base::Subscription& subscription : std::exchange(subscriptions, {})) subscription.Dispose();
  self.reset();
  // The pointer is cleared before the library is called, so a second Dispose returns at once.
  freeEntryPoint(std::exchange(nativeInstancePtr, nullptr));
}

void YstraModule::ThrowIfDisposed() const {
  if (!nativeInstancePtr) throw base::ObjectDisposedError(std::string(InfoOf(id).name));
}

AnyFunction YstraModule::InstantiateEntryPoint() {
  const AnyFunction instantiate =
      EntryPointOf(id, InfoOf(id).entry == EntryKind::Android ? "instantiate_android" : "instantiate");
  // Bound now, so that disposing cannot fail.
  freeEntryPoint = reinterpret_cast<void (*)(Pointer)>(EntryPointOf(id, "free"));
  return instantiate;
}

void YstraModule::Adopt(Pointer instance) {
  if (!instance) throw base::Error(fmt::format("Unable to instantiate {} Module.", InfoOf(id).name));
  nativeInstancePtr = instance;
  // The instance begins with the module state, directly followed by slotCount function pointers.
  std::memcpy(&state, instance, sizeof state);
  functions = ReadArray<AnyFunction>(static_cast<const std::byte*>(instance) + sizeof state, InfoOf(id).slotCount);
}

AnyFunction YstraModule::FunctionAt(size_t index) const {
  ThrowIfDisposed();
  return functions.at(index);
}

void YstraModule::RegisterCallback(NativeAllocationsHandler handler, int32_t callbackId, std::string_view name,
                                   RegisteredCallback callback) const {
  // The request's own dispatcher wins, then the module's default, then the direct one.
  if (!callback.dispatcher) callback.dispatcher = defaultDispatcher;
  if (!callback.dispatcher) callback.dispatcher = &DirectThreadDispatcher::Instance();
  callback.debugInfo = fmt::format("{0}.Ystra{0}Api{1}", InfoOf(id).name, name);
  NativeAllocationsManager::RegisterCallback(handler, callbackId, std::move(callback));
}

}  // namespace sdk
