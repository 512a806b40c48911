#pragma once
// An event on certain days of the week. Each run of such days is an occurrence, and its id is the Unix second at which
// it begins. Most events are a WeeklyEvent. One that moves by phases takes only the WeeklySchedule.

#include "base/subscription.h"
#include "framework/calendar/timed_event.h"
#include "framework/context/game_service.h"

namespace device {
class IReminderPlan;
}

namespace kit {

// Whether the occurrence of that id may have ended at that date: see framework::DateTimeInterval.
bool MayHaveEnded(const framework::IEventScheduleConfig& config, int64_t id, base::DateTime now);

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
  // The occurrence of that id, by now.
  bool MayHaveEnded(int64_t id) const { return kit::MayHaveEnded(config, id, schedule.Now()); }
  // A saved moment lies after the last beginning. One that lies ahead of now counts as none.
  bool HasBegunBefore(base::DateTime saved) const { return saved >= PrevActivation() && saved <= schedule.Now(); }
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
// the calendar in every frame at home, so a restart, a week away and a date that was wrong are no special cases: what
// is over ends, and then what is on starts.
class WeeklyEvent : public framework::ITickable {
 public:
  const WeeklySchedule& Schedule() const { return schedule; }
  // The player is in the occurrence that is on now. It turns false at the stroke of midnight, in a level too.
  bool IsRunning() const;
  // Zero unless it is running.
  base::TimeSpan TimeLeft() const { return IsRunning() ? schedule.Remaining() : base::TimeSpan::Zero(); }

  // Call it to have a change of the record or of the settings count at once.
  void Tick() override;

 protected:
  // What the record says of the player's latest occurrence.
  struct Participation {
    int64_t eventId = 0;
    // Started, and not yet ended.
    bool isOngoing = false;
  };

  WeeklyEvent(const framework::IEventScheduleConfig& config, const base::ITimeProvider& time);

  // Switched on, and the player's level is high enough.
  virtual bool IsUnlocked() const = 0;
  virtual Participation Stored() const = 0;
  // Both save at once, so that `Stored` answers differently. What takes time, such as a popup, is a HomeFlow's work.
  virtual void StartEvent(int64_t eventId) = 0;
  // The record keeps `rememberedId` in place of the event's id.
  virtual void EndEvent(int64_t rememberedId) = 0;
  // For an end that comes another way, such as with the exchange of what is left. It is the event's own id, so that a
  // clock that is set back by an hour doesn't bring it round again. But a date more than a day outside its days was
  // wrong, or is: then it is 0, and the event begins anew when its date comes. One that was finished never does.
  int64_t RememberedId() const;

  // Where events differ. The first is asked while none is ongoing: it is unlocked, and an occurrence is on that isn't
  // the stored one. The second while one is: its days are over.
  virtual bool ShouldStartEvent() const;
  virtual bool ShouldEndEvent() const;
  // The player has won all that there was.
  virtual bool HasFinishedEvent() const { return false; }
  // At home, once the last win's rewards have been taken. So a level or an event's own scene is never disturbed.
  virtual bool MayChangeNow() const;

 private:
  WeeklySchedule schedule;
  base::Subscription arrivals;
};

}  // namespace kit
