#pragma once
// An event on certain days of the week. Each run of such days is an occurrence, and its id is the Unix second at which
// it begins. Most events are a WeeklyEvent. One that moves by phases takes only the WeeklySchedule.

#include "base/subscription.h"
#include "framework/calendar/timed_event.h"
#include "framework/context/game_service.h"

namespace kit {

// What the calendar says, whoever the player is. It reads the configuration at each call, so it follows overrides and
// is never built anew. Both arguments must outlive it.
class WeeklySchedule final : public framework::ITimedEvent, public framework::ITimedEventId {
 public:
  WeeklySchedule(const framework::IEventScheduleConfig& config, const base::ITimeProvider& time)
      : schedule(config, time) {}

  bool IsActiveNow() const { return schedule.IsActiveNow(); }
  // These three are zero between occurrences.
  int64_t Id() const override;
  base::TimeSpan Elapsed() const override;
  base::TimeSpan Remaining() const override;

  base::DateTime NextActivation() const { return schedule.NextActivation(); }
  base::DateTime NextDeactivation() const { return schedule.NextDeactivation(); }
  base::DateTime PrevActivation() const { return schedule.PrevActivation(); }
  operator const framework::IEventSchedule&() const { return schedule; }

 private:
  framework::EventSchedule schedule;
};

// For the cheats that begin an event now. A schedule without a free day never begins, so yesterday is left out.
framework::EventScheduleConfig EachDayButYesterday();

// The base of a service that takes the player into each occurrence and out of it again. It compares the record with
// the calendar in every frame at home, so a restart, a week away and a clock that jumps are no special cases: what is
// over ends, and then what is on starts.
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
  virtual void EndEvent() = 0;

  // Where events differ. The first is asked while none is ongoing: it is unlocked, and an occurrence is on that isn't
  // the stored one. The second while one is: its days are over.
  virtual bool ShouldStartEvent() const;
  virtual bool ShouldEndEvent() const;
  // At home, once the last win's rewards have been taken. So a level or an event's own scene is never disturbed.
  virtual bool MayChangeNow() const;

 private:
  WeeklySchedule schedule;
  base::Subscription arrivals;
};

}  // namespace kit
