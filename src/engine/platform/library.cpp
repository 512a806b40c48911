/*
 * Opens a shared library with dlopen, trying beside the program first, and looks up its symbols.
 */
#include "engine/platform/library.h"

#include <dlfcn.h>

#include "engine/platform/files.h"

namespace engine {

Library::Library(std::string_view name) {
  const std::string file = "lib" + std::string(name) + ".so";
  const Files::Path beside = Files::ProgramFolder() / file;
  handle = dlopen(Files::Exists(beside) ? beside.c_str() : file.c_str(), RTLD_NOW | RTLD_LOCAL);
  if (handle == nullptr) error = dlerror();
}

void* Library::Find(const char* symbol) const {
  // To dlsym on Linux a null handle means the whole process, so it is stopped here.
  return handle == nullptr ? nullptr : dlsym(handle, symbol);
}

}  // namespace engine
