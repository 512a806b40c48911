#pragma once
// A feature's reminders, planned each time the game loses the focus. At namespace level:
//
//   const Reminder reminder(ReminderOrder::Dice, [](IReminderPlan& plan) {
//     const auto& dice = Services::DiceRoll();
//     if (!dice.IsAvailable()) return;
//     if (dice.IsOngoing()) return plan.EventEnding("LocalNotifications.Events.DiceGameEnding", dice.NextEnd());
//     plan.EventStarted("LocalNotifications.Events.DiceGameReady", dice.NextStart());
//   });
//
// The words of a reminder are the text whose key is its prefix followed by ".Text".

#include <optional>
#include <string_view>

#include "base/registry.h"
#include "base/time.h"

namespace device {

// Where several events' reminders fall together, the first decides what the one reminder says.
enum class ReminderOrder {
  HourlyCoins,
  LoginCalendar,
  Race,
  OnFire,
  SeasonPass,
  HiLo,
  GlobeTrotting,
  Dice,
  TugOfWar,
  Bubblegum,
  Digging,
  Chase,
  TrollHunt,
  Leagues,
  DailyTasks,
  TreatTrail,
  // Planned at any level, and whatever the switch for the features' reminders says.
  Tower,
};

// A time may be handed in as UTC or as local time.
class IReminderPlan {
 public:
  // What holds for a reminder that has to be moved out of the night.
  struct Bounds {
    std::optional<base::DateTime> activationTime = {};
    std::optional<base::DateTime> deactivationTime = {};
    bool checkCooldownAfterSessionEnds = true;
  };

  // In local time. The hours of the day at which reminders come stand in LocalNotificationsSettings.
  virtual base::DateTime Now() const = 0;

  // At exactly this time.
  virtual void Direct(std::string_view prefix, base::DateTime time) = 0;
  // Not at night, and not soon after the player has left.
  virtual void Safe(std::string_view prefix, base::DateTime time, const Bounds& bounds) = 0;
  void Safe(std::string_view prefix, base::DateTime time) { Safe(prefix, time, Bounds{}); }
  // For what each day brings. Nothing once that hour has passed.
  void SafeToday(std::string_view prefix, int32_t hour) {
    const base::DateTime time = Now().Date().AddHours(hour);
    if (Now() < time) Safe(prefix, time);
  }
  // Nothing before that hour of today.
  void SafeTomorrow(std::string_view prefix, int32_t hour) {
    const base::DateTime today = Now().Date().AddHours(hour);
    if (Now() >= today) Safe(prefix, today.AddDays(1));
  }
  // Some hours after the start or before the end, and merged with those of other events at the same moment.
  virtual void EventStarted(std::string_view prefix, base::DateTime nextStart) = 0;
  virtual void EventEnding(std::string_view prefix, base::DateTime nextEnd) = 0;

 protected:
  ~IReminderPlan() = default;
};

struct Reminder : base::Registry<Reminder> {
  Reminder(ReminderOrder order, void (*plan)(IReminderPlan&), base::Origin origin = base::Origin::current())
      : Registry(origin), order(order), plan(plan) {}

  ReminderOrder order;
  void (*plan)(IReminderPlan&);
};

}  // namespace device
