#pragma once

#include <string>
#include <string_view>

namespace engine {

// A native library, bound at run time. It stays loaded until the process ends, since its threads may outlive us.
class Library {
 public:
  // "name" is libname.so beside the program, or else wherever the system looks.
  explicit Library(std::string_view name);

  bool IsOpen() const { return handle != nullptr; }
  // Why it is not open.
  const std::string& Error() const { return error; }
  // Null when the library or the symbol is missing.
  void* Find(const char* symbol) const;

 private:
  void* handle = nullptr;
  std::string error;
};

}  // namespace engine
