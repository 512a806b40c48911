/*
 * Checks when reminders are planned and how long their banners stay. A table test covers the
 * choice of a safe hour by itself. The story tests leave the game by taking its focus away, let
 * time pass, and look at the front banner of the sheets. Times are written in UTC while the player
 * lives in Berlin, one hour ahead on these dates.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "device/reminders/safe_time.h"
#include "engine/platform/app.h"
#include "sdk/sheet_door.h"

namespace app {
namespace {

using base::DateTime;
using base::TimeSpan;
using device::IReminderPlan;

DateTime At(int day, int hour, int minute = 0) {
  return DateTime::Utc(2026, 3, day, hour, minute);
}

TEST(SafeTimes, KeepOutOfTheNightAndAwayFromTheSession) {
  struct Case {
    DateTime now;
    DateTime wanted;
    std::optional<DateTime> end;
    std::optional<DateTime> safe;
  };
  // Wanted times move to at least an hour after now and out of the night, which lasts from 21:00
  // to 8:00 with both ends still allowed. At 20:30 a wish for 20:40 becomes 21:30, which is night,
  // so it ends at 8:00. If 8:00 is too late for an end at 7:00, the evening before at 21:00 is
  // taken, or nothing when that has passed.
  const Case cases[] = {
      {At(1, 20, 30), At(1, 20, 40), {}, At(2, 8)}, {At(1, 14), At(1, 14, 5), {}, At(1, 15)},
      {At(1, 12), At(1, 23), {}, At(2, 8)},         {At(1, 12), At(2, 3), At(2, 7), At(1, 21)},
      {At(1, 22), At(2, 3), At(2, 7), {}},          {At(1, 13), At(1, 9, 30), At(1, 13, 30), At(1, 14)},
      {At(1, 12), At(1, 21), {}, At(1, 21)},        {At(1, 12), At(2, 8), {}, At(2, 8)},
  };
  const device::LocalNotificationsSettings settings;
  for (const Case& each : cases) {
    EXPECT_EQ(device::GetSafeScheduledTime(settings, each.now, each.wanted, {.deactivationTime = each.end}), each.safe)
        << "Case " << &each - cases;
  }
}

class Reminders : public Story {
 protected:
  void LeaveAtTwo(int32_t level) {
    // 13:00 UTC is 14:00 in Berlin, well away from the night.
    StartAtHome(level, {.date = At(2, 13), .zone = "Europe/Berlin"});
    engine::App::SetFocus(false);
  }
  static bool HasBanner() { return sdk::Sheets().FrontBanner() != nullptr; }
};

TEST_F(Reminders, ANewPlayerIsCalledBackAfterAnHour) {
  LeaveAtTwo(3);
  PassTime(TimeSpan::FromMinutes(59));
  EXPECT_FALSE(HasBanner());
  PassTime(TimeSpan::FromMinutes(1));
  WaitToSee("A gift of coins is waiting");
  Run(20);
  EXPECT_TRUE(HasBanner());
}

TEST_F(Reminders, ComingBackCancelsThemButNotThoseOfLeavingAgainAtOnce) {
  LeaveAtTwo(3);
  engine::App::SetFocus(true);
  Step(2);
  PassTime(TimeSpan::FromHours(2));
  Step(2);
  EXPECT_FALSE(HasBanner());

  // No step runs between these calls, so the cancelling done for the return must not take away
  // what the second leaving plans.
  engine::App::SetFocus(false);
  engine::App::SetFocus(true);
  engine::App::SetFocus(false);
  Step(2);
  PassTime(TimeSpan::FromHours(2));
  WaitToSee("A gift of coins is waiting");
  sdk::Sheets().Dismiss(sdk::Sheets().FrontBanner()->id, true);
  // Nothing waits behind the dismissed banner, so leaving twice has not planned the same reminder
  // twice.
  EXPECT_FALSE(HasBanner());
}

TEST_F(Reminders, WhoComesBackAfterDaysFindsOnlyTheLastWhichPasses) {
  LeaveAtTwo(3);
  PassTime(TimeSpan::FromHours(1));
  Step(2);
  PassTime(TimeSpan::FromDays(3));
  Run(1);
  EXPECT_FALSE(Sees("A gift of coins is waiting"));
  engine::App::SetFocus(true);
  Run(1);
  // The banner outlasts three days of absence and starts to run out only once the player is back.
  EXPECT_TRUE(HasBanner());
  Run(5);
  EXPECT_FALSE(HasBanner());
}

TEST_F(Reminders, EventsThatBeginTogetherShareOne) {
  const device::Reminder both(device::ReminderOrder::Race, [](IReminderPlan& plan) {
    plan.EventStarted("LocalNotifications.Events.RaceReady", At(2, 14));
    plan.EventEnding("LocalNotifications.Events.HiLoEnding", At(2, 22));
  });
  LeaveAtTwo(10);
  // The player left at 13:00 UTC, so 299 minutes end at 17:59 and two more at 18:01. The shared
  // reminder falls due in between, at 19:00 in Berlin.
  PassTime(TimeSpan::FromMinutes(299));
  EXPECT_FALSE(HasBanner());
  PassTime(TimeSpan::FromMinutes(2));
  WaitToSee("Several events have begun");
}

}  // namespace
}  // namespace app
