#pragma once
// For what logs before there is a context: the bootstrapper, the configuration and the crash reporters.

#include <fmt/core.h>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/object.h"

namespace engine_support {

class ILogger : public virtual base::Object {
 public:
  // The context is null unless the message is about an object that still exists.
  virtual void Warn(const engine::Object* context, std::string_view fullName, std::string_view message) = 0;
  virtual void Error(const engine::Object* context, std::string_view fullName, std::string_view message) = 0;
};

struct LoggerService {
  // Add to it before other threads log. While it is empty, messages go to the console without their logger's name.
  static std::vector<std::shared_ptr<ILogger>>& Loggers();
};

// A logger that is named after a class.
class Log {
 public:
  template <class T>
  static Log For() {
    return Log(base::FullNameOf<T>());
  }
  explicit Log(std::string fullName) : fullName(std::move(fullName)) {}

  void Warn(std::string_view message, const engine::AnyRef& context = {}) const;
  void Error(std::string_view message, const engine::AnyRef& context = {}) const;
  template <class... Arguments>
  void ErrorFormat(fmt::format_string<Arguments...> format, Arguments&&... arguments) const {
    Error(fmt::format(format, std::forward<Arguments>(arguments)...));
  }

 private:
  std::string fullName;
};

}  // namespace engine_support
