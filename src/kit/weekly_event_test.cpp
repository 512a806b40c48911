// The life of a WeeklyEvent is played through in the picnic's stories.
#include "kit/weekly_event.h"

#include <gtest/gtest.h>

#include "contracts/services.h"
#include "engine_support/testing/game_fixture.h"

namespace kit {
namespace {

using base::DateTime;
using base::TimeSpan;
using framework::DayOfWeekMask;
using KitCalendar = engine_support::GameTest;

TEST_F(KitCalendar, AScheduleIsZeroBetweenOccurrencesAndFollowsAnOverride) {
  framework::EventScheduleConfig config({DayOfWeekMask::Weekend});
  // It keeps a reference to `config`, which is why the change below reaches it without a new
  // schedule.
  const WeeklySchedule schedule(config, Services::TimeProvider());
  // The test's clock is at noon on a Wednesday, outside the weekend.
  EXPECT_EQ(schedule.Id(), 0);
  EXPECT_EQ(schedule.Elapsed(), TimeSpan::Zero());
  EXPECT_EQ(schedule.Remaining(), TimeSpan::Zero());

  config.schedule = {DayOfWeekMask::Tuesday | DayOfWeekMask::Wednesday};
  // The two neighbouring days are one occurrence of 48 hours from Tuesday's midnight: 36 have
  // passed and 12 are left.
  EXPECT_EQ(schedule.Id(), DateTime::Utc(2025, 6, 3).ToUnixSeconds());
  EXPECT_EQ(schedule.Elapsed(), TimeSpan::FromHours(36));
  EXPECT_EQ(schedule.Remaining(), TimeSpan::FromHours(12));
}

}  // namespace
}  // namespace kit
