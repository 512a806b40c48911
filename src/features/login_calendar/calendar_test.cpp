/*
 * Plays the login calendar through as a player would, and checks the history, the streak, the
 * balance and the tracked events. Some stories go through the home screen and its popups, while
 * those with many days call the service directly by way of TakesAGift. Time passes by moving the
 * test clock, forwards or backwards, and some stories change the time zone too. The fixture's
 * helpers keep two things apart: time that passes, and the return of focus that follows it.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/scenes/application_events.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "features/login_calendar/calendar_service.h"
#include "features/login_calendar/daily_login_popup.h"
#include "kit/celebration/celebration_popup.h"
#include "rewards/popup/rewards_popup.h"

namespace login_calendar {
namespace {

using base::DateTime;
using base::TimeSpan;
using rules::ItemType;
using testing::ElementsAre;
using enum RewardCollectionStatus;

// Stories begin on 4 June at noon. The first week gives coins, 2 undos, coins, extra cards, coins, 3 undos and a chest.
class LoginCalendar : public app::RegularPlayer {
 protected:
  static DailyLoginCalendarService& Calendar() { return Services::LoginCalendar(); }

  void BeginWithDayOne() {
    StartAtHome(6, {.features = {"login_calendar"}});
    WaitUntilHomeIsFree();
  }

  // Moves the clock and then reports that the app has the focus again, as for a player who returns
  // without a restart. A span of zero passes on the focus alone.
  void ComeBackAfter(TimeSpan span) {
    PassTime(span);
    Services::EventBus().Publish(scenes::ApplicationFocusEvent{true});
    Run(0.2f);
  }
  void VisitAfter(int days) {
    ComeBackAfter(TimeSpan::FromDays(days));
    WaitUntilHomeIsFree();
  }

  // At once, without the popup.
  static bool TakesAGift() { return Calendar().MarkAsLoggedIn() && !Calendar().ClaimDailyRewards().Rewards.empty(); }

  static std::vector<std::string> LastTracked(std::string_view trigger, ptrdiff_t count) {
    // Takes the latest event with this trigger, so one must have been tracked already. The first
    // of its texts is skipped.
    const std::vector<std::string> texts = app::TrackedGenericEvents("daily_log_in_calendar", trigger).back();
    return {texts.begin() + 1, texts.begin() + 1 + count};
  }
};

TEST_F(LoginCalendar, ItWaitsForItsLevelAndGivesOnceADay) {
  StartAtHome(5, {.features = {"login_calendar"}});
  EXPECT_FALSE(Calendar().HasActiveCalendarCycle());
  WinTheNextLevel();
  EXPECT_THAT(Calendar().CollectionHistory(), ElementsAre(Collected));

  // Read after the first gift, so an equal balance after the restart shows that the same day
  // didn't pay twice.
  const int64_t coins = Coins();
  Tap("CalendarButton/Dish");
  WaitToSee("Tomorrow");
  WaitUntilHomeIsFree();
  Quit();
  Launch();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Coins(), coins);
  EXPECT_EQ(Calendar().StreakCounter(), 1);
}

TEST_F(LoginCalendar, ASkippedDayIsMissedAndBreaksTheStreak) {
  BeginWithDayOne();
  // Index 2 is the reward of day 3, the day of the return. Day 2 passes without a visit.
  const int64_t expected = Coins() + Calendar().Rewards().at(2).Amount;
  ComeBackAfter(TimeSpan::FromDays(2));
  WaitToSee("A fresh start!");
  EXPECT_TRUE(Sees("Today"));
  WaitUntilHomeIsFree();
  EXPECT_THAT(Calendar().CollectionHistory(), ElementsAre(Collected, Missed, Collected));
  EXPECT_EQ(Coins(), expected);
  EXPECT_EQ(Calendar().StreakCounter(), 1);

  // Nine days after day 3 the week is over, so days 4 to 7 are filled with Missed. That gives two
  // logins and seven as the day reached, and today becomes day 1 of the next week.
  VisitAfter(9);
  EXPECT_THAT(LastTracked("week_ended", 6),
              ElementsAre("6", "1", "Collected,Missed,Collected,Missed,Missed,Missed,Missed", "2", "timer_ended", "7"));
  EXPECT_THAT(Calendar().CollectionHistory(), ElementsAre(Collected));
  app::ExpectTheServersCopyToBeWhole<DailyLoginCalendarUserData>([](DailyLoginCalendarUserData& data) {
    // The clock readings stay on the device, so they are cleared before the comparison with the
    // server's copy.
    data.LastSeenUtcTicks = data.LastSeenLocalTicks = data.CycleStartUtcTicks = data.CycleStartLocalTicks = 0;
  });
}

TEST_F(LoginCalendar, ThePlayerIsRemindedOfTheStreakAndOfAGiftThatWaits) {
  BeginWithDayOne();
  app::ExpectReminders(device::ReminderOrder::LoginCalendar,
                       {{"General.DailyLoginStreak", DateTime::Of(2025, 6, 5, 20)}});

  // From noon this leads to eight the next morning, with the gift of 5 June still waiting. The
  // streak reminder has moved on to 6 June.
  PassTime(TimeSpan::FromHours(20));
  app::ExpectReminders(device::ReminderOrder::LoginCalendar,
                       {{"General.DailyGift", DateTime::Of(2025, 6, 5, 11)},
                        {"General.DailyLoginStreak", DateTime::Of(2025, 6, 6, 20)}});
}

TEST_F(LoginCalendar, WithRewardResetASkippedDayBeginsANewWeek) {
  BeginWithDayOne();
  Settings::LoginCalendar().enableRewardReset = true;
  VisitAfter(2);
  // The last value is 1 although two days were counted, because after a missed streak the logins
  // are taken as the day reached.
  EXPECT_THAT(LastTracked("week_ended", 6), ElementsAre("6", "1", "Collected,Missed", "1", "missed_streak", "1"));
  EXPECT_THAT(LastTracked("daily_reward_claimed", 3), ElementsAre("6", "2", "1"));
  EXPECT_THAT(LastTracked("week_started", 3)[2], testing::EndsWith("SmallDailyChest"));
}

TEST_F(LoginCalendar, AFullWeekEndsInAChestAndACelebrationAndTheStreakGoesOn) {
  BeginWithDayOne();
  // Covers days 2 to 6. Day 7 is played separately, since its chest has to be tapped through
  // before the home screen is free.
  for (int day = 2; day < 7; ++day) VisitAfter(1);
  const int64_t wildcards = Owned(ItemType::WildCard);
  ComeBackAfter(TimeSpan::FromDays(1));
  AwaitOnScreen("for the celebration", [] {
    engine::Finger::Tap(engine::Screen::Size() / 2.0f);
    return SeesPopup<kit::CelebrationPopup>();
  });
  WaitUntilHomeIsFree();
  EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 2);
  // The next week has begun on the same day, which is its day 0 and pays nothing.
  EXPECT_EQ(Calendar().CurrentDayOrdinal(), 0);
  VisitAfter(1);
  // Seven days of the first week and one of the second: the streak outlives the history, which
  // starts afresh.
  EXPECT_EQ(Calendar().StreakCounter(), 8);
}

TEST_F(LoginCalendar, AnotherTimeZoneDoesNotMoveTheBorderOfTheDayEvenAfterARestart) {
  BeginWithDayOne();
  int day = 4;
  for (const char* zone : {"Asia/Dhaka", "America/Guatemala"}) {
    SCOPED_TRACE(zone);
    const size_t counted = Calendar().CollectionHistory().size();
    Quit();
    base::TimeZone::SetLocal(*base::TimeZone::Find(zone));
    // The border stays at midnight UTC. In Dhaka, six hours ahead, it is already the next morning
    // at 23:30 UTC, and the day must not count yet. In Guatemala, six hours behind, it is still
    // the evening before at 00:30 UTC, and the day must count.
    PassTimeUntil(DateTime::Utc(2025, 6, day++, 23, 30));
    Launch();
    WaitUntilHomeIsFree();
    EXPECT_EQ(Calendar().CollectionHistory(), History(counted, Collected));
    ComeBackAfter(TimeSpan::FromHours(1));
    WaitUntilHomeIsFree();
    EXPECT_EQ(Calendar().CollectionHistory(), History(counted + 1, Collected));
  }
}

TEST_F(LoginCalendar, AClockThatIsSetBackTakesTheLaterDaysOffTheRecord) {
  BeginWithDayOne();
  VisitAfter(1);
  VisitAfter(1);
  const int64_t coins = Coins();
  VisitAfter(-2);
  EXPECT_THAT(Calendar().CollectionHistory(), ElementsAre(Collected));
  // The streak falls back to day 1, while the best one keeps the three days that were reached.
  EXPECT_EQ(std::pair(Calendar().StreakCounter(), Calendar().StreakBest()), std::pair(1, 3));
  EXPECT_EQ(Coins(), coins);
}

// Each time the date is wrong for an hour, and the next slip comes on another day of the week.
TEST_F(LoginCalendar, AfterAWrongDateEachDayHasItsGiftAndTheStreakGoesOn) {
  BeginWithDayOne();
  int32_t streak = 1;
  // Visits twice during the slip, an hour apart, then returns to the right date. Today was paid
  // before the slip, so the streak has to be the same as before it.
  const auto live = [&](TimeSpan slip, bool takesAGiftThen) {
    const DateTime noon = base::Clock::UtcNow();
    base::Clock::Advance(slip);
    if (Calendar().MarkAsLoggedIn() && takesAGiftThen) Calendar().ClaimDailyRewards();
    base::Clock::Advance(TimeSpan::FromHours(1));
    Calendar().MarkAsLoggedIn();
    base::Clock::Advance(-slip);
    TakesAGift();
    EXPECT_EQ(Calendar().StreakCounter(), streak);
    for (int day = 1; day <= (std::abs(slip.TotalDays()) < 1 ? 7 : 8); ++day) {
      // Set from the noon before the slip, so the hour spent in it doesn't add up over the rounds.
      base::Clock::Set(noon.AddDays(day));
      // A failure here leaves only the lambda, and the loops below go on with the next slip.
      ASSERT_TRUE(TakesAGift()) << day;
      EXPECT_EQ(Calendar().StreakCounter(), ++streak);
    }
  };
  const std::array zones{"Asia/Dhaka", "Europe/Berlin", "America/Guatemala"};
  size_t slips = 0;
  // The shortest slip is 2.4 minutes, within the hour for which the service holds its clock still.
  // The others go beyond that.
  for (const double hours : {0.04, 12., 24., 3 * 24., 7 * 24., 14 * 24., 30 * 24., 365 * 24.}) {
    for (const int way : {1, -1}) {
      for (const bool takesAGiftThen : {false, true}) {
        // Four slips for each length and three zones don't divide evenly, so a given direction and
        // choice meets another zone at the next length.
        const char* zone = zones[++slips % zones.size()];
        SCOPED_TRACE(fmt::format("{} hours, {}, {}", way * hours, takesAGiftThen, zone));
        base::TimeZone::SetLocal(*base::TimeZone::Find(zone));
        live(TimeSpan::FromHours(way * hours), takesAGiftThen);
      }
    }
  }
}

TEST_F(LoginCalendar, WhoComesFirstOnADateAheadHasTodaysGiftAndTheStreakAfterwards) {
  BeginWithDayOne();
  // At eight in the evening even twelve hours ahead is already the next date.
  for (const double hours : {12., 24., 30 * 24.}) {
    // Four and seven share no divisor, so seven evenings reach each day of a week once.
    for (int evening = 1; evening <= 7; ++evening) {
      SCOPED_TRACE(fmt::format("{} hours, evening {}", hours, evening));
      // Four days on, so that it is another one of the week each time.
      for (int day = 1; day <= 3; ++day) {
        base::Clock::Set(base::Clock::UtcNow().Date().AddDays(1).AddHours(20));
        ASSERT_TRUE(TakesAGift());
      }
      const int32_t streak = Calendar().StreakCounter();
      // One real day passes and the clock runs ahead by the given hours besides. Taking those off
      // again leaves the evening after the last gift, which must still pay and add one to the
      // streak.
      base::Clock::Advance(TimeSpan::FromHours(24 + hours));
      TakesAGift();
      base::Clock::Advance(TimeSpan::FromHours(-hours));
      ASSERT_TRUE(TakesAGift());
      ASSERT_EQ(Calendar().StreakCounter(), streak + 1);
    }
  }
}

TEST_F(LoginCalendar, TwoMinutesBackOverMidnightChangeNothing) {
  BeginWithDayOne();
  // Goes on to day 8, so that the change of the week is covered as well.
  for (int day = 2; day <= 8; ++day) {
    base::Clock::Set(base::Clock::UtcNow().Date().AddDays(1).AddMinutes(1));
    ASSERT_TRUE(TakesAGift());
    // From 00:01 the clock goes to 23:59, to 00:00 and to 00:02. The day has been paid, so none of
    // these may pay again.
    for (const int minutes : {-2, 1, 2}) {
      base::Clock::Advance(TimeSpan::FromMinutes(minutes));
      EXPECT_FALSE(TakesAGift());
      EXPECT_EQ(Calendar().StreakCounter(), day);
    }
  }
}

// As an older save has it, or the server's copy on a new device.
TEST_F(LoginCalendar, AWeekThatLiesAheadGivesWayToOneThatPaysFromTomorrowOn) {
  BeginWithDayOne();
  base::TimeZone::SetLocal(*base::TimeZone::Find("America/Guatemala"));
  auto& saves = Services::GetService<player_data::PlayerDataService>();
  for (const bool isFromTheServer : {false, true}) {
    // Clears the remembered days, so that no earlier record can stand in for the week that lies
    // ahead.
    saves.ForceDeleteLocalData<DailyLoginCalendarLastDays>();
    // The start lies 20 days ahead, far beyond the one day that is accepted for travellers.
    Calendar().StartCycleWith(base::Clock::Now().Date().AddDays(20), 3);
    if (isFromTheServer) {
      DailyLoginCalendarUserData copy = saves.GetPersistedData<DailyLoginCalendarUserData>().Value();
      // Without these readings no zone is known for the week, and the service falls back to the
      // device's local time.
      copy.LastSeenUtcTicks = copy.LastSeenLocalTicks = copy.CycleStartUtcTicks = copy.CycleStartLocalTicks = 0;
      saves.ForceOverrideLocalData(copy);
    }
    EXPECT_FALSE(TakesAGift());
    for (int day = 1; day <= 7; ++day) {
      base::Clock::Advance(TimeSpan::FromDays(1));
      EXPECT_TRUE(TakesAGift()) << day;
    }
  }
}

TEST_F(LoginCalendar, WithoutTheCounterThePlayerClaimsAndAStalePopupIsReplaced) {
  BeginWithDayOne();
  Settings::LoginCalendar().enableStreakCounter = false;
  ComeBackAfter(TimeSpan::FromDays(1));
  const auto stale = WaitForPopup<DailyLoginPopup>();
  Run(1);
  // The gift is still unclaimed, so the popup can't be closed without taking it.
  EXPECT_FALSE(CanTap("DailyLoginPopup/CloseButton"));
  ComeBackAfter(TimeSpan::FromDays(1));
  // The handle turns false once its popup is gone. Day 2 was never claimed there, which is why it
  // is Missed below.
  Await("the first popup to go", [&stale] { return !stale; });
  EXPECT_TRUE(Calendar().IsTodayRewardReady());
  Tap("ClaimButton");
  WaitForPopup<rewards::RewardsPopup>();
  EXPECT_THAT(Calendar().CollectionHistory(), ElementsAre(Collected, Missed, Collected));
}

TEST_F(LoginCalendar, OpenedRightBeforeMidnightItCanBeClosedAndTheNewDayHasItsGiftToo) {
  BeginWithDayOne();
  // The second time the streak is broken.
  for (const int days : {1, 2}) {
    SCOPED_TRACE(days);
    const DateTime now = base::Clock::UtcNow();
    // Arrives one second before midnight: from noon on 4 June, with one day, at 23:59:59 on 5
    // June.
    ComeBackAfter(now.Date().AddDays(days + 1).AddSeconds(-1) - now);
    WaitForPopup<DailyLoginPopup>();
    const History before = Calendar().CollectionHistory();
    PassTime(TimeSpan::FromSeconds(1));
    WaitUntilHomeIsFree();
    // Midnight has passed with the popup open, but the new day is only counted when the focus
    // returns.
    EXPECT_EQ(Calendar().CollectionHistory(), before);
    VisitAfter(0);
    EXPECT_EQ(Calendar().CollectionHistory().size(), before.size() + 1);
    // The first round continues a streak of 2. In the second a day is skipped, so the late visit
    // makes it 1 and the new day 2.
    EXPECT_EQ(Calendar().StreakCounter(), days == 1 ? 3 : 2);
  }
}

TEST_F(LoginCalendar, ADayIsPaidOnceWhereverTheGameIsKilled) {
  BeginWithDayOne();
  const int64_t undos = Owned(ItemType::Undo);
  PassTime(TimeSpan::FromDays(1));
  // The visit is cut off at its writes in turn, and afterwards the player must own exactly day 2's
  // two undos more: neither lost nor paid twice.
  KillAtEveryWrite([&] { VisitAfter(0); },
                   [&] {
                     WaitUntilHomeIsFree();
                     EXPECT_EQ(Owned(ItemType::Undo), undos + 2);
                   });
}

}  // namespace
}  // namespace login_calendar
