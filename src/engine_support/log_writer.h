#pragma once

#include "framework/logging.h"
#include "framework/maybe_owned.h"

namespace engine_support {

// Filters lines by level and tag, and writes them to the engine's console. Safe on any thread.
class BelgorLogWriter final : public framework::ILogWriter {
 public:
  explicit BelgorLogWriter(framework::MaybeOwned<const framework::LoggingLevelsSettings> settings)
      : settings(std::move(settings)) {}

  void Log(const framework::Tag& tag, framework::LoggingLevel level, std::string_view message,
           const std::exception_ptr& exception, const base::Object* context) override;

  bool WriteTag = true;

 private:
  framework::MaybeOwned<const framework::LoggingLevelsSettings> settings;
};

}  // namespace engine_support
