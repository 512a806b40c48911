#pragma once

#include <string>
#include <string_view>

#include "base/registry.h"

namespace device {

// A value that every error report carries, under "corvel." and its key. It is asked for on the main thread, once all
// services are ready; if that fails it reads "ERROR". At namespace level.
struct CrashAttribute : base::Registry<CrashAttribute> {
  CrashAttribute(std::string_view key, std::string (*value)(), base::Origin origin = base::Origin::current())
      : Registry(origin), key(key), value(value) {}

  std::string_view key;
  std::string (*value)();
};

}  // namespace device
