/*
 * Passes warnings and errors to each registered logger, or to the console while there is none.
 */
#include "engine_support/named_log.h"

#include "engine/platform/console.h"

namespace engine_support {

// Built on the first call, so static initialisers in other files can use it too. The list itself
// has no lock.
std::vector<std::shared_ptr<ILogger>>& LoggerService::Loggers() {
  static std::vector<std::shared_ptr<ILogger>> loggers;
  return loggers;
}

// With an empty list the loop does nothing, so the message isn't written twice.
void Log::Warn(std::string_view message, const engine::AnyRef& context) const {
  if (LoggerService::Loggers().empty()) engine::Console::Write(engine::Console::Warning, message, context.AsObject());
  for (const auto& logger : LoggerService::Loggers()) logger->Warn(context.AsObject(), fullName, message);
}

void Log::Error(std::string_view message, const engine::AnyRef& context) const {
  if (LoggerService::Loggers().empty()) engine::Console::Write(engine::Console::Error, message, context.AsObject());
  for (const auto& logger : LoggerService::Loggers()) logger->Error(context.AsObject(), fullName, message);
}

}  // namespace engine_support
