// The life of a WeeklyEvent is played through in the picnic's stories.
#include "kit/weekly_event.h"

#include <gmock/gmock.h>

#include "contracts/services.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/calendar/delayed_callback_service.h"

namespace kit {
namespace {

using base::DateTime;
using base::TimeSpan;
using framework::DayOfWeekMask;
using KitCalendar = engine_support::GameTest;

TEST_F(KitCalendar, AScheduleIsZeroBetweenOccurrencesAndFollowsAnOverride) {
  framework::EventScheduleConfig config({DayOfWeekMask::Weekend});
  const WeeklySchedule schedule(config, Services::TimeProvider());
  EXPECT_EQ(schedule.Id(), 0);
  EXPECT_EQ(schedule.Elapsed(), TimeSpan::Zero());
  EXPECT_EQ(schedule.Remaining(), TimeSpan::Zero());

  config.schedule = {DayOfWeekMask::Tuesday | DayOfWeekMask::Wednesday};
  EXPECT_EQ(schedule.Id(), DateTime::Utc(2025, 6, 3).ToUnixSeconds());
  EXPECT_EQ(schedule.Elapsed(), TimeSpan::FromHours(36));
  EXPECT_EQ(schedule.Remaining(), TimeSpan::FromHours(12));
}

TEST_F(KitCalendar, OnlyTheLatestSettingOfALivingAlarmRings) {
  context.Add<framework::IDelayedCallbackService, framework::DelayedCallbackService>(Services::TimeProvider());
  InitializeServices();
  const auto in = [](double seconds) { return Services::TimeProvider().UtcNow() + TimeSpan::FromSeconds(seconds); };
  std::vector<std::string> rung;
  Alarm alarm;
  alarm.Set(in(1), [&] { rung.push_back("replaced"); });
  alarm.Set(in(2), [&] {
    alarm.Set(in(1), [&] { rung.push_back("end"); });
    rung.push_back("start");
  });
  Alarm().Set(in(1), [&] { rung.push_back("gone"); });
  Run(2.5f);
  EXPECT_THAT(rung, testing::ElementsAre("start"));
  Run(1);
  EXPECT_THAT(rung, testing::ElementsAre("start", "end"));
}

}  // namespace
}  // namespace kit
