#pragma once
// An event on certain days of the week. Each run of such days is an occurrence, and its id is the Unix second at which
// it begins. Most events are a WeeklyEvent. One that moves by phases takes only the WeeklySchedule.

#include <memory>
#include <optional>

#include "base/subscription.h"
#include "framework/calendar/timed_event.h"
#include "framework/context/game_service.h"
#include "kit/past_occurrences.h"

namespace device {
class IReminderPlan;
}

namespace kit {

// What the calendar says, whoever the player is. It reads the configuration at each call, so it follows overrides and
// is never built anew. Both arguments must outlive it.
class WeeklySchedule final : public framework::ITimedEvent, public framework::ITimedEventId {
 public:
  WeeklySchedule(const framework::IEventScheduleConfig& config, const base::ITimeProvider& time)
      : config(config), schedule(config, time) {}

  bool IsActiveNow() const { return schedule.IsActiveNow(); }
  // These three are zero between occurrences.
  int64_t Id() const override;
  base::TimeSpan Elapsed() const override;
  base::TimeSpan Remaining() const override;

  base::DateTime NextActivation() const { return schedule.NextActivation(); }
  base::DateTime NextDeactivation() const { return schedule.NextDeactivation(); }
  base::DateTime PrevActivation() const { return schedule.PrevActivation(); }
  // The occurrence of that id, by now: see framework::DateTimeInterval.
  bool MayHaveEnded(int64_t id) const;
  // That one began, and is no longer on.
  bool HasRunOut(int64_t id) const;
  // That one begins a day or more from now, so the date is wrong, or was when it began. A smaller slip changes nothing.
  bool IsFromAWrongDate(int64_t id) const;
  // While one is on: the saved moment is one of its own.
  bool HasBegunBefore(base::DateTime saved) const { return saved >= PrevActivation() && saved < NextDeactivation(); }
  operator const framework::IEventSchedule&() const { return schedule; }

 private:
  const framework::IEventScheduleConfig& config;
  framework::EventSchedule schedule;
};

// Of its end while it runs, or else of its next start. The keys of the texts are `prefix` with "Ending" or "Ready".
void PlanReminder(device::IReminderPlan& plan, const std::string& prefix, const WeeklySchedule& schedule,
                  bool isRunning);

// For the cheats that begin an event now. A schedule without a free day never begins, so yesterday is left out.
framework::EventScheduleConfig EachDayButYesterday();

// The base of a service that takes the player into each occurrence and out of it again. It compares the record with
// the calendar in every frame at home, so a restart and a week away are no special cases: what is over ends, and then
// what is on starts.
//
// After a wrong date, an occurrence that it has interrupted goes on from where it was, and one that is over stays so,
// for an event that hands over its PastOccurrences.
class WeeklyEvent : public framework::ITickable {
 public:
  const WeeklySchedule& Schedule() const { return schedule; }
  // The player is in the occurrence that is on now. It turns false at the stroke of midnight, in a level too.
  bool IsRunning() const;
  // Zero unless it is running.
  base::TimeSpan TimeLeft() const { return IsRunning() ? schedule.Remaining() : base::TimeSpan::Zero(); }
  // For an open screen: no occurrence ends or starts while the answer lives.
  [[nodiscard]] base::Subscription Hold();

  // Call it to have a change of the record or of the settings count at once.
  void Tick() override;

 protected:
  // What the record says of the player's latest occurrence.
  struct Participation {
    int64_t eventId = 0;
    // Started, and not yet ended.
    bool isOngoing = false;
  };

  WeeklyEvent(const framework::IEventScheduleConfig& config, const base::ITimeProvider& time,
              std::optional<PastOccurrences> past = {});

  // Switched on, and the player's level is high enough.
  virtual bool IsUnlocked() const = 0;
  virtual Participation Stored() const = 0;
  // Both save at once, so that `Stored` answers differently. What takes time, such as a popup, is a HomeFlow's work.
  virtual void StartEvent(int64_t eventId) = 0;
  // The record keeps `rememberedId` in place of the event's id. It is 0 after an end that a wrong date has brought
  // about.
  virtual void EndEvent(int64_t rememberedId) = 0;
  // Before that: what was reached and not claimed is owed from now on, and claimed in the record. An occurrence that
  // has not begun owes nothing.
  virtual void OweThePrizes() {}
  // Leftovers that are to be exchanged first. `IsEndDue` says when, and `End` is the mark.
  virtual bool HasLeftovers() const { return false; }
  bool IsEndDue() const { return Stored().isOngoing && ShouldEndEvent() && MayChangeNow(); }
  void End();
  // The occurrence that is on may begin anew.
  void ForgetThisOne();

  // Where events differ. The first is asked while none is ongoing: it is unlocked, and an occurrence is on that the
  // player hasn't ended. The second while one is: its days are over.
  virtual bool ShouldStartEvent() const;
  virtual bool ShouldEndEvent() const { return HasRunOut(); }
  // The player's occurrence began, and is no longer on.
  bool HasRunOut() const;
  // The player has won all that there was.
  virtual bool HasFinishedEvent() const { return false; }
  // At home, once the last win's rewards have been taken. So a level or an event's own scene is never disturbed.
  virtual bool MayChangeNow() const;

 private:
  void Start();

  WeeklySchedule schedule;
  std::optional<PastOccurrences> past;
  // Each hold has a copy.
  std::shared_ptr<bool> holds = std::make_shared<bool>();
  base::Subscription arrivals;
};

}  // namespace kit
