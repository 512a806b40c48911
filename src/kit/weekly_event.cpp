/*
 * Compares the player's stored participation with the calendar, and takes the player out of an
 * occurrence that is over and into the one that is on. `Tick` does this in a fixed order: it ends
 * first, reads the record again, and then resumes or starts, as long as `MayChangeNow` allows it.
 * An id is the moment of a start, so an occurrence can be worked out from its id alone.
 */
#include "kit/weekly_event.h"

#include "contracts/scenes/ostrel_scene.h"
#include "contracts/services.h"
#include "device/reminders/reminder.h"
#include "framework/calendar/calendar_values.h"
#include "framework/calendar/wait.h"
#include "framework/persistence/save_together.h"
#include "kit/flows.h"
#include "rewards/win/win_rewards.h"

namespace kit {

using base::TimeSpan;

int64_t WeeklySchedule::Id() const {
  return framework::TimedEventId(schedule).Id();
}

TimeSpan WeeklySchedule::Elapsed() const {
  return IsActiveNow() ? schedule.TimeToPrevActivation() : TimeSpan::Zero();
}

TimeSpan WeeklySchedule::Remaining() const {
  return IsActiveNow() ? schedule.TimeToNextDeactivation() : TimeSpan::Zero();
}

bool WeeklySchedule::MayHaveEnded(int64_t id) const {
  const base::DateTime start = framework::NearestDate({id});
  // The end is worked out from the start with today's configuration, so an override moves it for
  // past occurrences too.
  const base::DateTime end = framework::EventSchedule(config, start).NextDeactivation();
  return framework::DateTimeInterval{start, end}.MayHaveEndedAt(schedule.Now());
}

bool WeeklySchedule::HasRunOut(int64_t id) const {
  // Between occurrences `Id` is 0, so there any other id that has begun has run out. One that
  // starts less than a day ahead is neither this nor from a wrong date, and is left alone.
  return id != Id() && framework::NearestDate({id}) <= schedule.Now();
}

bool WeeklySchedule::IsFromAWrongDate(int64_t id) const {
  return framework::NearestDate({id}) >= schedule.Now().AddDays(1);
}

WeeklyEvent::WeeklyEvent(const framework::IEventScheduleConfig& config, const base::ITimeProvider& time,
                         std::optional<PastOccurrences> past)
    : schedule(config, time), past(std::move(past)) {
  // Before the home screen makes its buttons.
  arrivals = Services::EventBus().Listen<scenes::SceneChangeEvent>([this] { Tick(); });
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
  // On a Wednesday, Tuesday is the free day, so the occurrence begins that Wednesday and lasts six
  // days.
  const DayOfWeekMask yesterday = framework::ToMask(Services::TimeProvider().UtcNow().AddDays(-1).Weekday());
  return framework::EventScheduleConfig({DayOfWeekMask::All & ~yesterday});
}

bool WeeklyEvent::IsRunning() const {
  const Participation stored = Stored();
  // `Id` is 0 between occurrences, and without the check a record of 0 would match it.
  return stored.isOngoing && stored.eventId != 0 && stored.eventId == schedule.Id();
}

base::Subscription WeeklyEvent::Hold() {
  // The copy in the lambda raises the use count until the subscription lets it go.
  return base::Subscription([hold = holds]() mutable { hold.reset(); });
}

void WeeklyEvent::Tick() {
  const auto [eventId, isOngoing] = Stored();
  const bool isPutAside = isOngoing && schedule.IsFromAWrongDate(eventId) && MayChangeNow();
  // One from a wrong date is put aside even with leftovers. Any other waits until they have been
  // exchanged.
  if (isPutAside || (IsEndDue() && !HasLeftovers())) End();
  // Read again, because `End` may just have changed the record.
  if (Stored().isOngoing || !MayChangeNow()) return;
  // One whose end a wrong date has hidden comes back for it first.
  const std::optional<int64_t> unseen = past ? past->OneThatEndedUnseen(schedule.Id()) : std::nullopt;
  if (unseen) {
    past->GoOn(*unseen);
  } else if (ShouldStartEvent()) {
    Start();
  }
}

void WeeklyEvent::End() {
  const int64_t id = Stored().eventId;
  framework::SaveTogether([&] {
    if (schedule.IsFromAWrongDate(id)) {
      if (past) past->PutAside(id);
      return EndEvent(0);
    }
    // The prizes and `HasFinishedEvent` need the record as it was, so both come before `EndEvent`
    // replaces it.
    OweThePrizes();
    const bool isFinished = HasFinishedEvent();
    if (past) isFinished ? past->Finish(id) : past->End(id);
    // A remembered id keeps the same occurrence from starting again where there is no `past`; 0
    // leaves that open.
    EndEvent(isFinished || schedule.MayHaveEnded(id) ? id : 0);
  });
}

void WeeklyEvent::Start() {
  const int64_t id = schedule.Id();
  if (!past || !past->GoOn(id)) StartEvent(id);
}

void WeeklyEvent::ForgetThisOne() {
  if (past) past->Forget(schedule.Id());
}

bool WeeklyEvent::ShouldStartEvent() const {
  const int64_t id = schedule.Id();
  if (id == 0 || !IsUnlocked()) return false;
  const int64_t ended = Stored().eventId;
  return past ? past->MayBeOn(id, ended) : id != ended;
}

bool WeeklyEvent::HasRunOut() const {
  const auto [eventId, isOngoing] = Stored();
  return isOngoing && schedule.HasRunOut(eventId);
}

bool WeeklyEvent::MayChangeNow() const {
  // A count of 1 is this object's own pointer, so no hold is alive.
  return holds.use_count() == 1 && IsAtHome() && !rewards::IsAWinRewardOwed();
}

}  // namespace kit
