#include "kit/weekly_event.h"

#include "base/run_reporting.h"
#include "contracts/scenes/ostrel_scene.h"
#include "contracts/services.h"
#include "device/reminders/reminder.h"
#include "framework/calendar/calendar_values.h"
#include "framework/calendar/wait.h"
#include "kit/flows.h"
#include "rewards/win/win_rewards.h"

namespace kit {

using base::TimeSpan;

bool MayHaveEnded(const framework::IEventScheduleConfig& config, int64_t id, base::DateTime now) {
  const base::DateTime start = framework::NearestDate({id});
  const framework::EventSchedule schedule(config, start);
  return framework::DateTimeInterval{start, schedule.NextDeactivation()}.MayHaveEndedAt(now);
}

int64_t WeeklySchedule::Id() const {
  return framework::TimedEventId(schedule).Id();
}

TimeSpan WeeklySchedule::Elapsed() const {
  return IsActiveNow() ? schedule.TimeToPrevActivation() : TimeSpan::Zero();
}

TimeSpan WeeklySchedule::Remaining() const {
  return IsActiveNow() ? schedule.TimeToNextDeactivation() : TimeSpan::Zero();
}

WeeklyEvent::WeeklyEvent(const framework::IEventScheduleConfig& config, const base::ITimeProvider& time)
    : schedule(config, time) {
  // Before the home screen makes its buttons. An error must not keep it from loading.
  arrivals = Services::EventBus().Listen<scenes::SceneChangeEvent>([this] { base::RunReporting([this] { Tick(); }); });
}

void PlanReminder(device::IReminderPlan& plan, const std::string& prefix, const WeeklySchedule& schedule,
                  bool isRunning) {
  if (isRunning) {
    plan.EventEnding(prefix + "Ending", schedule.NextDeactivation());
  } else {
    plan.EventStarted(prefix + "Ready", schedule.NextActivation());
  }
}

framework::EventScheduleConfig EachDayButYesterday() {
  using framework::DayOfWeekMask;
  const DayOfWeekMask yesterday = framework::ToMask(Services::TimeProvider().UtcNow().AddDays(-1).Weekday());
  return framework::EventScheduleConfig({DayOfWeekMask::All & ~yesterday});
}

bool WeeklyEvent::IsRunning() const {
  const Participation stored = Stored();
  return stored.isOngoing && stored.eventId != 0 && stored.eventId == schedule.Id();
}

void WeeklyEvent::Tick() {
  if (Stored().isOngoing && ShouldEndEvent() && MayChangeNow()) EndEvent(RememberedId());
  if (!Stored().isOngoing && ShouldStartEvent() && MayChangeNow()) StartEvent(schedule.Id());
}

bool WeeklyEvent::ShouldStartEvent() const {
  return IsUnlocked() && schedule.IsActiveNow() && Stored().eventId != schedule.Id();
}

int64_t WeeklyEvent::RememberedId() const {
  const int64_t id = Stored().eventId;
  return HasFinishedEvent() || schedule.MayHaveEnded(id) ? id : 0;
}

bool WeeklyEvent::ShouldEndEvent() const {
  return !IsRunning();
}

bool WeeklyEvent::MayChangeNow() const {
  return IsAtHome() && !rewards::IsAWinRewardOwed();
}

}  // namespace kit
