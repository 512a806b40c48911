#pragma once
// Periods come from the server as seconds, and any number of them must do no harm.

#include <algorithm>

#include "base/clock.h"
#include "contracts/services.h"

namespace offers {

// At most a century.
inline base::TimeSpan SpanOf(int64_t seconds) {
  constexpr int64_t century = 3'155'760'000;
  return {std::clamp(seconds, -century, century) * base::ticksPerSecond};
}

inline bool IsShorterThan(base::TimeSpan elapsed, int64_t seconds) {
  return elapsed < SpanOf(seconds);
}

inline base::UnixTimestamp UnixNow() {
  return base::UnixTimestamp::FromDateTime(Services::TimeProvider().UtcNow());
}

inline base::TimeSpan TimeSince(base::UnixTimestamp moment) {
  return SpanOf(UnixNow().Seconds() - std::max<int64_t>(moment.Seconds(), 0));
}

}  // namespace offers
