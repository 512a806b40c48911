#pragma once
// What a feature would ask to be reminded of if the player left now:
//
//   app::ExpectReminders(device::ReminderOrder::Dice, {{"Events.DiceGameEnding", eventsEnd}});

#include <gtest/gtest.h>

#include <map>
#include <source_location>
#include <string>

#include "contracts/services.h"
#include "device/reminders/reminder.h"
#include "ui/localization/localization.h"

namespace app {

// By prefix, without its "LocalNotifications.". A time is the feature's own: the start or end of an event, and not yet
// moved out of the night.
using Reminders = std::map<std::string, base::DateTime>;

// A reminder without words fails the test.
inline Reminders PlannedReminders(device::ReminderOrder feature) {
  struct Recorder final : device::IReminderPlan {
    base::DateTime Now() const override { return Services::TimeProvider().Now(); }
    void Direct(std::string_view prefix, base::DateTime time) override {
      const std::string key = std::string(prefix) + ".Text";
      EXPECT_NE(ui::Localization::Get(key).Value, key) << "has no text";
      planned.emplace(prefix.substr(prefix.find('.') + 1), time);
    }
    void Safe(std::string_view prefix, base::DateTime time, const Bounds&) override { Direct(prefix, time); }
    void EventStarted(std::string_view prefix, base::DateTime nextStart) override { Direct(prefix, nextStart); }
    void EventEnding(std::string_view prefix, base::DateTime nextEnd) override { Direct(prefix, nextEnd); }

    Reminders planned;
  } recorder;
  for (const device::Reminder* reminder : device::Reminder::All()) {
    if (reminder->order == feature) reminder->plan(recorder);
  }
  return recorder.planned;
}

inline void ExpectReminders(device::ReminderOrder feature, const Reminders& expected,
                            std::source_location here = std::source_location::current()) {
  const testing::ScopedTrace trace(here.file_name(), static_cast<int>(here.line()), "reminders");
  EXPECT_EQ(PlannedReminders(feature), expected);
}

}  // namespace app
