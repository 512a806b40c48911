/*
 * Measures the time since its own construction in milliseconds, with the fraction cut off.
 */
#pragma once

#include "base/clock.h"

namespace content {

class Stopwatch {
 public:
  int64_t ElapsedMs() const {
    return static_cast<int64_t>((base::Clock::TimeSinceStartup() - start).TotalSeconds() * 1000);
  }

 private:
  base::TimeSpan start = base::Clock::TimeSinceStartup();
};

}  // namespace content
