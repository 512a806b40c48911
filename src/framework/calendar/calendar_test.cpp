/*
 * Checks schedules, week numbers, stored values, events, waits, time offsets and delayed callbacks
 * against dates counted by hand. Time comes from fixed dates, a manual provider or a scoped clock,
 * so the results do not depend on the day of the run. In June 2024 the 1st, 8th and 15th are
 * Saturdays, and the 3rd, 10th and 17th are Mondays.
 */
#include "base/json.h"
#include "framework/calendar/calendar_values.h"
#include "framework/calendar/delayed_callback_service.h"
#include "framework/calendar/time_provider_with_offset.h"
#include "framework/calendar/timed_event.h"
#include "framework/calendar/wait.h"
#include "framework/testing/assertions.h"
#include "framework/testing/manual_time_provider.h"
#include "framework/testing/test_context.h"
#include "framework/utilities/identifiers.h"

namespace framework {
namespace {

using base::DateTime;
using base::DayOfWeek;
using base::TimeSpan;
using testing::ElementsAre;

// The first of June 2024 was a Saturday.
DateTime June(int day, int hour = 0) {
  return DateTime::Utc(2024, 6, 1, hour).AddDays(day - 1);
}

TEST(Schedules, FindTheBoundariesOfARunFromInsideAndOutside) {
  const EventScheduleConfig weekends({DayOfWeekMask::Weekend});
  const EventSchedule sunday(weekends, June(9, 12));
  // Noon on Sunday lies in the run from Saturday the 8th to the midnight that begins Monday the
  // 10th, so 36 hours have passed and 12 remain. The deactivation before it ended the weekend of
  // the 1st and 2nd.
  EXPECT_TRUE(sunday.IsActiveNow());
  EXPECT_EQ(sunday.PrevActivation(), June(8));
  EXPECT_EQ(sunday.NextDeactivation(), June(10));
  EXPECT_EQ(sunday.NextActivation(), June(15));
  EXPECT_EQ(sunday.PrevDeactivation(), June(3));
  EXPECT_EQ(TimedEventId(sunday).Id(), June(8).ToUnixSeconds());
  EXPECT_EQ(TimedEventOnSchedule(sunday).Elapsed(), TimeSpan::FromHours(36));
  EXPECT_EQ(TimedEventOnSchedule(sunday).Remaining(), TimeSpan::FromHours(12));

  // Between two runs, the next deactivation ends a run that has not begun yet: the 15th and 16th,
  // over on the 17th.
  const EventSchedule wednesday(weekends, June(12, 12));
  EXPECT_EQ(TimedEventId(wednesday).Id(), 0);
  EXPECT_EQ(wednesday.PrevActivation(), June(8));
  EXPECT_EQ(wednesday.PrevDeactivation(), June(10));
  EXPECT_EQ(wednesday.NextDeactivation(), June(17));
}

TEST(Schedules, RotateByWeeksAndTurnAMinuteEarly) {
  const EventScheduleConfig fortnightly({DayOfWeekMask::Monday, DayOfWeekMask::Nothing});
  // Weeks count from Monday, 5 January 1970. The 6th is in week 0, past its Monday; the 12th
  // begins week 1, which has no days; so the answer is the Monday of week 2.
  EXPECT_EQ(EventSchedule(fortnightly, DateTime::Utc(1970, 1, 6)).NextActivation(), DateTime::Utc(1970, 1, 19));

  const EventScheduleConfig sundays({DayOfWeekMask::Sunday, DayOfWeekMask::Nothing});
  // Both moments are on Sunday the 9th. The first is in week 2839, whose mask has no days; the
  // second already rounds to week 2840, whose mask has Sunday.
  EXPECT_NE(sundays.IsActiveAt(June(10).AddSeconds(-80)), sundays.IsActiveAt(June(10).AddSeconds(-70)));
}

TEST(Schedules, WithoutAChangeAreNeverActive) {
  // A run of all days has no start to count from, so it is treated like no days at all, and a
  // search answers the end of time. The previous activation comes out a day after that.
  for (const auto& weeks : {std::vector{DayOfWeekMask::All}, {DayOfWeekMask::Nothing}, {}}) {
    const EventScheduleConfig config(weeks);
    const EventSchedule schedule(config, June(9));
    EXPECT_FALSE(schedule.IsActiveNow());
    EXPECT_EQ(schedule.NextDeactivation(), DateTime::Utc(2100, 1, 1));
    EXPECT_EQ(schedule.PrevActivation(), DateTime::Utc(2100, 1, 2));
  }
}

TEST(Schedules, AreWrittenAsLabelsAndReadFromAnything) {
  TestContext context;
  // A repeated label counts once, and 62 is the sum of Monday to Friday. An empty piece between
  // bars, small letters, null and true read as no day instead of failing the whole config.
  const auto config = base::FromJson<EventScheduleConfig>(
      R"({"schedule":["SUN|SAT|SUN",62,"  ","MON||TUE","mon",null,true]})", base::mappedJson);
  EXPECT_EQ(base::ToJson(config, base::mappedJson), R"({"schedule":["SAT|SUN","MON|TUE|WED|THU|FRI","","","","",""]})");
  EXPECT_THAT(context.log.Errors(), testing::Contains("[DayOfWeek] Invalid format!"));
  EXPECT_THAT(GetAllActiveDays(DayOfWeekMask::Weekend), ElementsAre(DayOfWeek::Sunday, DayOfWeek::Saturday));
}

TEST(Calendars, CountWeeksAndDays) {
  // 30 December 2024 is 364 days after that year's first Monday, 1 January, and 364 / 7 + 1 is 53.
  // 1 January 2021 comes before the first Monday, the 4th, and so takes its week from the end of
  // 2020.
  EXPECT_EQ(ToWeek(DateTime::Utc(2024, 12, 30)).Number, 53);
  EXPECT_EQ(ToWeek(DateTime::Utc(2021, 1, 1)).Number, 53);
  EXPECT_EQ(ToWeek(DateTime::Utc(2024, 1, 1)).Number, 1);
  EXPECT_EQ(DaysUntil(DayOfWeek::Monday, DayOfWeek::Monday), 7);
  EXPECT_EQ(DaysUntil(DayOfWeek::Saturday, DayOfWeek::Monday), 2);
  EXPECT_EQ(DaysFrom(DayOfWeek::Sunday, DayOfWeek::Monday), 6);
  // Half a second past 23:00 leaves 3599.5 seconds, and the fraction is dropped.
  const ManualTimeProvider monday(June(10, 23).AddSeconds(0.5));
  EXPECT_EQ(SecondsUntilEndOfDay(DayOfWeek::Monday, monday), 3599);
  EXPECT_EQ(IdProvider(monday).IdForToday().Value, June(10).ToUnixMilliseconds());
  EXPECT_EQ(TimeUntil(monday, June(1)), TimeSpan::Zero());
  EXPECT_FAILS(TimeUntil(monday, DateTime::Of(2030, 1, 1)), base::Error, "Parameter 'utcTime' must be in UTC.");
}

TEST(Calendars, StoreLocalIntervalsInUtcAndMonthsByName) {
  TestContext context;
  const base::ScopedClock clock(June(1), *base::TimeZone::Find("Europe/Berlin"));
  // Berlin is two hours ahead of UTC in June, so 14:00 is stored as 12:00, without the 0.9
  // seconds.
  const SerializableDateTimeInterval stored({DateTime::Of(2024, 6, 1, 14).AddSeconds(0.9), June(2)});
  EXPECT_EQ(stored.Value().Start, June(1, 12));
  EXPECT_TRUE(stored.Value().IsInInterval(June(2)));
  EXPECT_TRUE(SerializableDateTimeInterval().Value().IsInInterval(June(2)));
  EXPECT_EQ(base::FromJson<SerializableMonth>(R"({"monthName":"March"})").Value(), Month::March);
  EXPECT_EQ(base::FromJson<SerializableMonth>(R"({"monthName":"march"})").Value(), Month::January);
  EXPECT_THAT(context.log.Errors(), ElementsAre("No month 'march' in month enum."));
}

TEST(TimedEvents, RunFromTheirStartAndStopAtTheirEnd) {
  ManualTimeProvider time(June(1));
  const TimedEvent event(time, June(1, 1), TimeSpan::FromHours(1));
  // Before the start the elapsed time is negative; after the end, at 2:30, it stays at the full
  // length of one hour.
  EXPECT_EQ(event.Elapsed(), TimeSpan::FromHours(-1));
  EXPECT_EQ(event.Remaining(), TimeSpan::FromHours(2));
  time.Advance(TimeSpan::FromHours(2.5));
  EXPECT_EQ(event.Elapsed(), TimeSpan::FromHours(1));
  EXPECT_EQ(event.Remaining(), TimeSpan::Zero());
}

TEST(Waits, EndWithinTheirLengthWhateverDateWasSaved) {
  const TimeSpan day = TimeSpan::FromDays(1);
  DateTime saved = June(9, 18);
  const auto save = [&saved](DateTime moment) { saved = moment; };
  EXPECT_EQ(Wait(saved, day, June(10), save).Left(), TimeSpan::FromHours(18));
  EXPECT_EQ(Wait(saved, day, June(20), save).Left(), TimeSpan::Zero());
  EXPECT_TRUE(Wait(saved, day, June(10, 18), save).IsOver());
  EXPECT_EQ(saved, June(9, 18));
  // The date was wrong, and is June 5.
  EXPECT_EQ(Wait(saved, day, June(5), save).Left(), day);
  EXPECT_EQ(saved, June(5));
  EXPECT_TRUE(Wait(saved, day, June(6), save).IsOver());

  saved = June(9, 18);
  EXPECT_EQ(Wait::Until(saved, day, June(9), save).Left(), TimeSpan::FromHours(18));
  EXPECT_TRUE(Wait::Until(saved, day, June(9, 18), save).IsOver());
  EXPECT_EQ(saved, June(9, 18));
  // The saved end is more than a day ahead, longer than the wait itself, so the wait starts anew
  // and ends a day from now, on June 6.
  EXPECT_EQ(Wait::Until(saved, day, June(5), save).Left(), day);
  EXPECT_EQ(saved, June(6));
}

TEST(Waits, OfACycleMayBeginADayAheadForWhoHasTravelled) {
  const TimeSpan day = TimeSpan::FromDays(1);
  EXPECT_EQ(LeftOfCycle(June(5), day, June(5, 18)), TimeSpan::FromHours(6));
  EXPECT_EQ(LeftOfCycle(June(5), day, June(6, 1)), TimeSpan::Zero());
  // Six hours before its start the cycle counts as whole; 25 hours before, it counts as over.
  EXPECT_EQ(LeftOfCycle(June(5), day, June(4, 18)), day);
  EXPECT_EQ(LeftOfCycle(June(5), day, June(3, 23)), TimeSpan::Zero());
}

TEST(TimeOffsets, AddUpAndAreSaved) {
  const base::ScopedClock clock(June(1), *base::TimeZone::Find("Europe/Berlin"));
  TestSaves saves;
  TimeProviderWithOffset time(saves.Handle<TimeProviderWithOffsetUserData>());
  time.FastForwardTime(TimeSpan::FromHours(1));
  time.FastForwardTime(TimeSpan::FromHours(1));
  // The two steps add up to two hours, and local time in Berlin is two more.
  EXPECT_EQ(time.UtcNow(), June(1, 2));
  EXPECT_EQ(time.Now(), June(1, 4));
  EXPECT_EQ(saves.Written<TimeProviderWithOffsetUserData>()->offset, TimeSpan::FromHours(2));
}

TEST(DelayedCallbacks, RunOnceLastFirstEvenWhenOneFails) {
  ManualTimeProvider time(June(1));
  DelayedCallbackService service(time);
  std::string trace;
  const auto later = service.Delay(std::function([&](std::string text) { trace += text; }), TimeSpan::FromSeconds(2));
  const auto calledOff = std::make_shared<DelayedCallbackAction>([&] { trace += "never"; }, June(1));
  calledOff->InvalidateInvoke = true;
  service.Delay(calledOff);
  later("a");
  later("b");
  // Removes the action that was called off, which is due but does nothing; a and b are due two
  // seconds later.
  service.Tick();
  EXPECT_EQ(trace, "");

  time.Advance(TimeSpan::FromSeconds(2));
  service.Delay(std::make_shared<DelayedCallbackAction>([] { throw base::Error("boom"); }, June(1)));
  // The failing action was queued last, so it runs first and ends the tick before b and a have
  // their turn.
  EXPECT_THROW(service.Tick(), base::Error);
  service.Tick();
  // One more tick shows that nothing runs twice.
  service.Tick();
  EXPECT_EQ(trace, "ba");
}

}  // namespace
}  // namespace framework
