#pragma once

#include "base/clock.h"
#include "base/id.h"
#include "framework/calendar/event_schedule.h"

namespace framework {

// The clock of a feature that runs for a limited time.
struct ITimedEvent : virtual base::Object {
  virtual base::TimeSpan Elapsed() const = 0;
  virtual base::TimeSpan Remaining() const = 0;
};

// Names the current run of an event: the same throughout a run, and another for the next.
struct ITimedEventId : virtual base::Object {
  virtual int64_t Id() const = 0;

  int64_t ToLong() const { return Id(); }
  base::Id ToId() const { return {Id()}; }
};

class TimedEvent : public ITimedEvent {
 public:
  // Starts now.
  explicit TimedEvent(const base::ITimeProvider& timeProvider, base::TimeSpan duration = {})
      : TimedEvent(timeProvider, timeProvider.UtcNow(), duration) {}
  TimedEvent(const base::ITimeProvider& timeProvider, base::DateTime utcStart, base::TimeSpan duration)
      : timeProvider(timeProvider),
        startSecond(utcStart.WithKind(base::DateKind::Utc).ToUnixSeconds()),
        duration(duration) {}

  // Negative before the start; it stops at the end.
  base::TimeSpan Elapsed() const override;
  base::TimeSpan Remaining() const override;
  virtual int64_t StartSecond() const { return startSecond; }
  virtual base::TimeSpan Duration() const { return duration; }

 protected:
  const base::ITimeProvider& timeProvider;

 private:
  double EndSecond() const { return static_cast<double>(StartSecond()) + Duration().TotalSeconds(); }
  double NowSecond() const { return static_cast<double>(timeProvider.GetUnixTimeInSeconds()); }

  int64_t startSecond;
  base::TimeSpan duration;
};

class TimedEventOnSchedule final : public ITimedEvent {
 public:
  explicit TimedEventOnSchedule(const IEventSchedule& schedule) : schedule(schedule) {}

  base::TimeSpan Elapsed() const override { return schedule.TimeToPrevActivation(); }
  base::TimeSpan Remaining() const override { return schedule.TimeToNextDeactivation(); }

 private:
  const IEventSchedule& schedule;
};

// The Unix second at which the run began; 0 between runs.
class TimedEventId final : public ITimedEventId {
 public:
  explicit TimedEventId(const IEventSchedule& schedule) : schedule(schedule) {}

  int64_t Id() const override;

 private:
  const IEventSchedule& schedule;
};

}  // namespace framework
