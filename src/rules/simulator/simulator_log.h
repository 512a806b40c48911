#pragma once

#include <string_view>

#include "framework/logging.h"

namespace rules {

// Writes to the writer that a simulator was handed, and to no other. Without one it is silent.
class SimulatorLog {
 public:
  explicit SimulatorLog(framework::ILogWriter* writer = nullptr) : writer(writer) {}

  // For lines that are costly to put together.
  bool IsOn() const { return writer != nullptr; }
  void Info(std::string_view message) const { Write(framework::LoggingLevel::Information, message); }
  void Warning(std::string_view message) const { Write(framework::LoggingLevel::Warning, message); }
  void Error(std::string_view message) const { Write(framework::LoggingLevel::Error, message); }

 private:
  void Write(framework::LoggingLevel level, std::string_view message) const {
    if (writer) writer->Log(framework::Tag("DuvedodozSimulator"), level, message, nullptr, nullptr);
  }

  framework::ILogWriter* writer;
};

}  // namespace rules
