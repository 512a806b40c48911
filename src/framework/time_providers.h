#pragma once

#include "base/clock.h"

namespace framework {

using base::ITimeProvider;

// The real time. TimeSinceStartup counts from the making of the provider.
class TimeProvider final : public base::ClockTimeProvider {
 public:
  base::TimeSpan TimeSinceStartup() const override { return base::Clock::TimeSinceStartup() - start; }

 private:
  base::TimeSpan start = base::Clock::TimeSinceStartup();
};

}  // namespace framework
