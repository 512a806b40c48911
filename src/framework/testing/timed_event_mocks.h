/*
 * Timed events and ids with preset answers: no clock runs behind them, so times change only when a
 * test sets them.
 */
#pragma once

#include "framework/calendar/timed_event.h"

namespace framework {

// For mocked services to hand out.
struct TimedEventMock final : ITimedEvent {
  base::TimeSpan Elapsed() const override { return elapsed; }
  base::TimeSpan Remaining() const override { return remaining; }
  // Leaves the elapsed time as it is; the two are independent.
  ITimedEvent& WithRemainingTime(base::TimeSpan time) {
    remaining = time;
    return *this;
  }

  base::TimeSpan elapsed;
  base::TimeSpan remaining;
};

class TimedEventIdMock final : public ITimedEventId {
 public:
  explicit TimedEventIdMock(int64_t id) : id(id) {}

  int64_t Id() const override { return id; }

 private:
  int64_t id;
};

}  // namespace framework
