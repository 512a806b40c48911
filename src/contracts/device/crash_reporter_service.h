#pragma once

#include <string_view>

#include "contracts/services.h"

namespace device {

class ICrashReporterService : public virtual framework::IGameService {
 public:
  // Goes with every later report, under "corvel." and the key.
  virtual void SetCrashReportAttribute(std::string_view key, std::string_view value) = 0;
};

// Does nothing in a game without a crash reporter.
inline void SetCrashReportAttribute(std::string_view key, std::string_view value) {
  if (auto* reporter = Services::TryGetService<ICrashReporterService>()) reporter->SetCrashReportAttribute(key, value);
}

}  // namespace device
