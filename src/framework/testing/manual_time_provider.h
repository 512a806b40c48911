#pragma once

#include "framework/time_providers.h"

namespace framework {

// Stands still until it is told otherwise.
class ManualTimeProvider final : public ITimeProvider {
 public:
  explicit ManualTimeProvider(base::DateTime now) { SetTime(now); }

  // Both clocks get the same reading, and the time since start-up is zero again.
  void SetTime(base::DateTime dateTime) {
    utcNow = dateTime;
    now = dateTime;
    timeSinceStartup = {};
  }
  void Advance(base::TimeSpan span) {
    utcNow += span;
    now += span;
    timeSinceStartup += span;
  }

  base::DateTime UtcNow() const override { return utcNow; }
  base::DateTime Now() const override { return now; }
  base::TimeSpan TimeSinceStartup() const override { return timeSinceStartup; }

  base::DateTime utcNow;
  base::DateTime now;
  base::TimeSpan timeSinceStartup;
};

}  // namespace framework
