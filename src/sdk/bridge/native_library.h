#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "engine/platform/library.h"
#include "native/api.h"

namespace sdk {

// A shared library beside the program, opened when the first of its entry points is asked for, and never closed.
class NativeLibrary {
 public:
  static NativeLibrary& Sdk();

  // The name is without "lib" and ".so".
  explicit NativeLibrary(std::string name) : name(std::move(name)) {}

  // Looked up once. Fails with an error that names the library or the entry point that is missing.
  native::AnyFunction EntryPoint(const std::string& entryPoint);

 private:
  std::string name;
  std::optional<engine::Library> library;
  std::mutex mutex;
  std::map<std::string, native::AnyFunction> entryPoints;
};

}  // namespace sdk
