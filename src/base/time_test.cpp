#include "base/time.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/errors.h"

namespace base {
namespace {

TEST(TimeSpan, RoundsWritesAndReads) {
  EXPECT_EQ(TimeSpan::FromMilliseconds(-2.5).Milliseconds(), -3);
  EXPECT_THROW(TimeSpan::FromDays(1e9), OverflowError);
  for (const std::string text : {"00:00:00", "-1.02:03:04.5000000", "23:59:59.0000001"}) {
    EXPECT_EQ(TextOf(TimeSpan::Parse(text).value()), text);
  }
  for (const char* text : {"", "24:00:00", "1:", "1:2:3x"}) EXPECT_FALSE(TimeSpan::Parse(text)) << text;
}

TEST(DateTime, KnowsTheCalendar) {
  const DateTime time = DateTime::Utc(2024, 2, 29, 0, 5, 9);
  EXPECT_EQ(time.Weekday(), DayOfWeek::Thursday);
  EXPECT_EQ(Format(time.AddDays(1), "yy-MM-ddThh:mm:ssZ"), "24-03-01T12:05:09Z");
  EXPECT_EQ(DateTime::Parse("2024-02-29T00:05:09Z"), time);
  EXPECT_FALSE(DateTime::Parse("2023-02-29"));
  EXPECT_EQ(endOfTime, DateTime::Utc(2100, 1, 1));
  EXPECT_THROW(DateTime::Min().AddSeconds(-1), ArgumentOutOfRangeError);
}

TEST(UnixTimestamp, TakesLargeNumbersAsMilliseconds) {
  EXPECT_EQ(UnixTimestamp::TryParse("100,000,000,000")->Seconds(), 100'000'000'000);
  EXPECT_EQ(UnixTimestamp::TryParse(" 100000000001.0")->Seconds(), 100'000'000);
  EXPECT_FALSE(UnixTimestamp::TryParse("1.5"));
  EXPECT_EQ(UnixTimestamp::FromMilliseconds(-1).Seconds(), -1);
  EXPECT_EQ(TextOf(UnixTimestamp{}), "01/01/1970 00:00:00");
}

TEST(TimeZone, AWeekWithAChangeOfTheClocksIsShorter) {
  const TimeZone& berlin = *TimeZone::Find("Europe/Berlin");
  EXPECT_EQ(berlin.ToUtc(DateTime::Of(2025, 3, 27)).ToUnixSeconds(), 1743030000);
  EXPECT_EQ(berlin.ToUtc(DateTime::Of(2025, 4, 3)).ToUnixSeconds(), 1743631200);
  EXPECT_EQ(berlin.ToUtc(DateTime::Of(2025, 10, 26, 2, 30)), DateTime::Utc(2025, 10, 26, 1, 30));
  EXPECT_EQ(TimeZone::Find("Europe/Nowhere"), nullptr);
}

TEST(Clock, OnceSetItMovesOnlyWhenTold) {
  const ScopedClock clock(DateTime::Utc(2025, 7, 1, 22), *TimeZone::Find("Asia/Kolkata"));
  const TimeSpan started = Clock::TimeSinceStartup();
  Clock::Advance(TimeSpan::FromHours(1));
  EXPECT_EQ(Clock::Now(), DateTime::Of(2025, 7, 2, 4, 30));
  EXPECT_EQ(Clock::Now().ToUtc(), Clock::UtcNow());
  EXPECT_EQ(Clock::TimeSinceStartup() - started, TimeSpan::FromHours(1));
}

}  // namespace
}  // namespace base
