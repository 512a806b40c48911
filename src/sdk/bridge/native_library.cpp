/*
 * Opens a shared library on first use and caches its entry points under a lock.
 */
#include "sdk/bridge/native_library.h"

#include <fmt/core.h>

#include "base/errors.h"

namespace sdk {

NativeLibrary& NativeLibrary::Sdk() {
  // Never deleted, so the function pointers handed out stay valid until the process ends.
  static auto* library = new NativeLibrary("ystra-all-bundle");
  return *library;
}

native::AnyFunction NativeLibrary::EntryPoint(const std::string& entryPoint) {
  const std::lock_guard lock(mutex);
  // A failed lookup leaves a null entry, which the next call tries again.
  native::AnyFunction& function = entryPoints[entryPoint];
  if (function) return function;

  if (!library || !library->IsOpen()) library.emplace(name);
  if (!library->IsOpen())
    throw base::Error(fmt::format("Unable to load the library lib{}: {}", name, library->Error()));
  function = reinterpret_cast<native::AnyFunction>(library->Find(entryPoint.c_str()));
  if (!function) throw base::Error(fmt::format("The library lib{} has no entry point {}.", name, entryPoint));
  return function;
}

}  // namespace sdk
