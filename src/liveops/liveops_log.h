#pragma once

#include <string>

#include "framework/logging.h"

namespace liveops {

// Writes "[Liveops] SUBJECT - line" to the console, where the subject is an activity or a model.
class LiveopsLog {
 public:
  template <class Subject>
  explicit LiveopsLog(const Subject& subject) : prefix("[Liveops] " + subject.ToString() + " - ") {}

  void Info(const std::string& line) const { framework::ConsoleLog::Info(prefix + line); }
  void Warning(const std::string& line) const { framework::ConsoleLog::Warning(prefix + line); }
  void Error(const std::string& line) const { framework::ConsoleLog::Error(prefix + line); }

 private:
  std::string prefix;
};

}  // namespace liveops
