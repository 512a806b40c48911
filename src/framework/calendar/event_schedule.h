#pragma once
// The weekly calendar of a live event. Weeks begin on Monday, and every change falls on midnight UTC.
// Where there is no change to find, the answer is base::endOfTime.

#include <vector>

#include "base/clock.h"
#include "framework/calendar/day_of_week_mask.h"

namespace framework {

struct IEventScheduleConfig : virtual base::Object {
  virtual bool HasActivations() const = 0;
  virtual bool HasDeactivations() const = 0;
  virtual bool IsActiveAt(base::DateTime time) const = 0;
  // The midnight of the first day in that state, stepping from the time's own day by `direction` days.
  virtual base::DateTime Lookup(base::DateTime time, bool state, int32_t direction) const = 0;
};

struct EventScheduleConfig : IEventScheduleConfig {
  static void Describe(base::Describing<EventScheduleConfig>& type);

  EventScheduleConfig() = default;
  explicit EventScheduleConfig(std::vector<DayOfWeekMask> schedule) : schedule(std::move(schedule)) {}

  bool HasActivations() const override;
  bool HasDeactivations() const override;
  bool IsActiveAt(base::DateTime time) const override;
  base::DateTime Lookup(base::DateTime time, bool state, int32_t direction) const override;

  // One entry for each week of the rotation, counted from Monday 1970-01-05.
  std::vector<DayOfWeekMask> schedule;
};

struct IEventSchedule : virtual base::Object {
  virtual bool HasActivations() const = 0;
  // Never for a schedule that has no day off.
  virtual bool IsActiveNow() const = 0;
  virtual base::TimeSpan TimeToNextActivation() const = 0;
  virtual base::TimeSpan TimeToNextDeactivation() const = 0;
  virtual base::TimeSpan TimeToPrevActivation() const = 0;
  virtual base::DateTime NextActivation() const = 0;
  virtual base::DateTime NextDeactivation() const = 0;
  virtual base::DateTime PrevActivation() const = 0;
  virtual base::DateTime PrevDeactivation() const = 0;
};

// The configuration and the provider must outlive it.
class EventSchedule final : public IEventSchedule {
 public:
  EventSchedule(const IEventScheduleConfig& config, const base::ITimeProvider& timeProvider)
      : config(&config), timeProvider(&timeProvider) {}
  // Frozen at that time.
  EventSchedule(const IEventScheduleConfig& config, base::DateTime serverTime)
      : config(&config), serverTime(serverTime) {}

  base::DateTime Now() const { return timeProvider ? timeProvider->UtcNow() : serverTime; }
  base::DateTime LookupNext(bool state) const { return Lookup(state, 1); }
  base::DateTime LookupPrev(bool state) const { return Lookup(!state, -1).AddDays(1); }

  bool HasActivations() const override { return config->HasActivations(); }
  bool IsActiveNow() const override { return EverChanges() && config->IsActiveAt(Now()); }
  base::TimeSpan TimeToNextActivation() const override { return NextActivation() - Now(); }
  base::TimeSpan TimeToNextDeactivation() const override { return NextDeactivation() - Now(); }
  base::TimeSpan TimeToPrevActivation() const override { return Now() - PrevActivation(); }
  base::DateTime NextActivation() const override { return LookupNext(true); }
  base::DateTime NextDeactivation() const override { return LookupNext(false); }
  base::DateTime PrevActivation() const override { return LookupPrev(true); }
  base::DateTime PrevDeactivation() const override { return LookupPrev(false); }

 private:
  bool EverChanges() const { return config->HasActivations() && config->HasDeactivations(); }
  base::DateTime Lookup(bool state, int32_t direction) const;

  const IEventScheduleConfig* config;
  const base::ITimeProvider* timeProvider = nullptr;
  base::DateTime serverTime;
};

}  // namespace framework
