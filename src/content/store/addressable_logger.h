#pragma once

#include <exception>
#include <string>

namespace content {

struct AddressableLogger {
  static inline bool IsNonErrorLoggingEnabled = false;

  // Only with the switch on.
  static void Log(const std::string& message);
  static void LogWarning(const std::string& message);
  // After a line with the device's time, since a wrong clock breaks secure connections.
  static void LogError(const std::string& message);
  // A download that failed for want of a connection is only a warning.
  static void LogException(const std::exception_ptr& error, std::string context = {});

  // What kind of failure it is, in a few words.
  static std::string GetExtraContext(const std::exception_ptr& error);
};

}  // namespace content
