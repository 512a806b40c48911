#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/subscription.h"
#include "native/api.h"
#include "sdk/native_allocations.h"

namespace sdk {

// Records and enumerations of the library are the bridge's own vocabulary: sdk::JsonRpcError, sdk::Text.
using namespace native;

// One module of the native SDK library. After `Dispose` its operations fail with an `ObjectDisposedError` that names
// it, except those that end a subscription, which do nothing.
struct IYstraModule : public virtual base::IDisposable {
  virtual bool IsNativeInstanceAvailable() const = 0;
  virtual Pointer NativeInstancePtr() const = 0;
};

inline bool IsUsable(const IYstraModule* module) {
  return module && module->IsNativeInstanceAvailable();
}

// What a module is made from.
struct Needs {
  // The native instances of the modules that its row of the module table lists; null for an absent one.
  std::vector<Pointer> instances;
  // Where its callbacks run unless an operation is told otherwise; none: at once, on the library's thread.
  IThreadDispatcher* dispatcher = nullptr;
};

}  // namespace sdk
