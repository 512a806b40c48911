/*
 * Measures a timed event in Unix seconds, and takes a run's id from its schedule.
 */
#include "framework/calendar/timed_event.h"

#include <algorithm>

namespace framework {

base::TimeSpan TimedEvent::Elapsed() const {
  // Started at second 100 for 60 seconds, it gives 60 at second 200.
  return base::TimeSpan::FromSeconds(std::min(NowSecond(), EndSecond()) - static_cast<double>(StartSecond()));
}

base::TimeSpan TimedEvent::Remaining() const {
  return base::TimeSpan::FromSeconds(std::max(0.0, EndSecond() - NowSecond()));
}

int64_t TimedEventId::Id() const {
  return schedule.IsActiveNow() ? schedule.PrevActivation().WithKind(base::DateKind::Utc).ToUnixSeconds() : 0;
}

}  // namespace framework
