#include "sdk/bridge/native_library.h"

#include <dlfcn.h>
#include <fmt/core.h>

#include <filesystem>

#include "base/errors.h"

namespace sdk {

NativeLibrary& NativeLibrary::Sdk() {
  static auto* library = new NativeLibrary("libystra-all-bundle");
  return *library;
}

native::AnyFunction NativeLibrary::EntryPoint(const std::string& entryPoint) {
  const std::lock_guard lock(mutex);
  native::AnyFunction& function = entryPoints[entryPoint];
  if (function) return function;

  if (!handle) Open();
  function = reinterpret_cast<native::AnyFunction>(dlsym(handle, entryPoint.c_str()));
  if (!function) throw base::Error(fmt::format("The library {} has no entry point {}.", name, entryPoint));
  return function;
}

void NativeLibrary::Open() {
  const auto path = std::filesystem::read_symlink("/proc/self/exe").replace_filename(name + ".so");
  handle = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
  if (!handle) throw base::Error(fmt::format("Unable to load the library {}: {}", name, dlerror()));
}

}  // namespace sdk
