/*
 * Plays days and weeks of the tournaments through the home screen, from the unlocking win to the
 * chest or the league's result, and checks what the player sees, owns and keeps. Many tests move
 * the clock, relaunch the game or kill it, then compare stars, wildcards, league and tournament
 * id. The fixture holds the steps they share. Nothing is reset between the steps of a test: a
 * loop's later pass starts from the date and save that the earlier one left, unless it sets them
 * itself. The last test counts ranks over generated weeks instead of looking at screens.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/scenes/application_events.h"
#include "engine/canvas/ui_transform.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "features/tournaments/leagues/league_bots.h"
#include "features/tournaments/screens/streaks_popup.h"
#include "features/tournaments/screens/weekly_popups.h"
#include "features/tournaments/testing/competitor.h"
#include "player_data/sync/player_data_sync_service.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/host/ystra_device_info_service.h"
#include "tutorials/testing/hint_log.h"
#include "ui/controls/state_root.h"

namespace tournaments {
namespace {

using base::TimeSpan;
using kit::HomePlace;
using rules::ItemType;
using testing::ElementsAre;

class Tournaments : public Competitor<app::RegularPlayer> {
 protected:
  static bool Shows(HomePlace place) { return kit::HomeScreen::Current()->Shows(place); }
  static LeagueTier League() { return Services::ActiveTournament().CurrentLeague(); }

  // The rows and bars of the table that is open, from the top: "row" or a bar's name.
  static std::vector<std::string> LinesOfTheTable() {
    std::vector<std::string> lines;
    for (const auto& line : engine::SceneObject::FindFirst<kit::Leaderboard>()->ContentRoot().Children()) {
      // Hidden children are left out, so a bar appears here only if the player could see it.
      if (line->IsActive()) lines.push_back(line->Get<kit::RankRow>() ? "row" : line->Name());
    }
    return lines;
  }

  // Answers the name of the object that owns the current state, to be compared with a league's
  // text, or an empty string if no stop is current.
  static std::string CurrentStopOfThePath() {
    for (const auto& stop : engine::SceneObject::FindNamed("Path")->Below<ui::StateRoot>()) {
      if (stop->State() == "Current") return stop->Owner().Name();
    }
    return "";
  }

  // Answers the stars of the win.
  int32_t WinALevel() {
    PlayTheNextLevel();
    PlayToTheWin();
    // Read while the won level is still there, before collecting the reward leads home.
    const int32_t stars = Rules().RewardStars();
    CollectTheRewards();
    return stars;
  }

  void Relaunch() {
    // Quitting with unsent saves would test a loss of data; that belongs to the tests that kill
    // the game.
    Await("the saves to be sent", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
    Quit();
    Launch();
    WaitForHome();
  }

  void SeeItThrough() {
    // Something that is about to open needs a moment to do so, or the home screen would count as
    // free too early.
    Run(0.5f);
    WaitUntilHomeIsFree();
  }

  // They are first in the last minute, and the date is put right when that is over.
  int64_t WildcardsAfterAHiddenEnd() {
    HoldRankNearTheEnd(1);
    const int64_t wildcards = Owned(ItemType::WildCard);
    // The two jumps add up to a tenth of a day, 2.4 hours, which is more than the minute that was
    // left. The end therefore passes while the date is a month back, and is over once the date is
    // right.
    for (const double days : {-30.0, 30.1}) {
      PassTime(TimeSpan::FromDays(days));
      Relaunch();
      SeeItThrough();
    }
    return Owned(ItemType::WildCard) - wildcards;
  }
};

TEST_F(Tournaments, TheUnlockingWinsStarsFlyToThePlayersRow) {
  StartAtHome(10, {.features = {"tournaments"}});
  EXPECT_TRUE(Sees("Level 11"));
  EXPECT_FALSE(Shows(HomePlace::Leaderboard));
  PlayTheNextLevel();
  PlayToTheWin();
  const int32_t stars = Rules().RewardStars();
  Tap("CollectButton");

  Await("the list", [] { return kit::HomeScreen::Current() && List() && List()->GetLeaderboardItem(); });
  // Taken before the stars land and compared with the star's place afterwards: the point they fly
  // to must not move by a whole unit while the list is expanded.
  const engine::Vec3 target = List()->GetBurstCollectionPoint();
  EXPECT_EQ(List()->GetLeaderboardItem()->Data().score, 0);
  Await("the stars", [] { return List()->GetLeaderboardItem()->Data().score > 0; });
  EXPECT_TRUE(List()->IsExpanded());
  EXPECT_LT(glm::distance(target, List()->StarRect()->Position()), 1);
  EXPECT_EQ(kit::HomeScreen::Current()->CounterOf(rules::CurrencyType::Stars), List()->StarRect());

  WaitForHome();
  Run(1);
  // The list opens for the flying stars and closes again by itself.
  EXPECT_FALSE(List()->IsExpanded());
  EXPECT_EQ(List()->GetLeaderboardItem()->Data().score, stars);
  EXPECT_FALSE(Shows(HomePlace::WeeklyTournament));
  std::set<std::string> names;
  for (const LeaderboardEntry& entry : Services::LocalLeaderboard().Entries()) names.insert(entry.name);
  // A set drops duplicates, so ten names mean that no two rows share one.
  EXPECT_EQ(names.size(), 10u);
}

TEST_F(Tournaments, AWinClimbsPastTheBotsAndTheLessonExplainsIt) {
  StartAtHome(13, {.features = {"tournaments"}, .lessons = {"MetaLeaderboardTutorial"}});
  PassTime(TimeSpan::FromHours(1));
  ReachRank(7);
  // Begins listening before the win, so that no hint of the lesson is missed.
  const tutorials::HintLog log;
  PlayTheNextLevel();
  PlayToTheWin();
  Tap("CollectButton");
  Await("the list", [] { return kit::HomeScreen::Current() && List() && List()->GetLeaderboardItem(); });
  const int rankBefore = List()->GetLeaderboardItem()->Data().rank;
  Await("the lesson", SeesAHint);
  // A smaller number is a better rank: the win must have moved the player up, and the row must
  // already show it when the lesson speaks.
  EXPECT_LT(Tournament().PlayerRank(), rankBefore);
  EXPECT_EQ(List()->GetLeaderboardItem()->Data().rank, Tournament().PlayerRank());
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.Leaderboards.Text1"}));
}

TEST_F(Tournaments, TheListsLessonWaitsForWhatAHastyTapHasOpenedAndComesAfterTheNextWinIfThatLeadsAway) {
  StartAtHome(13, {.features = {"tournaments"}, .lessons = {"MetaLeaderboardTutorial"}});
  PlayTheNextLevel();
  // Taps as soon as home allows it, before the lesson can speak, and expects no hint for two
  // seconds.
  const auto comeHomeAndTapAtOnce = [this](std::string_view button) {
    PlayToTheWin();
    Tap("CollectButton");
    Tap(button);
    EXPECT_FALSE(RunUntil(SeesAHint, 2)) << button;
  };
  // This tap leads into the next level, so the lesson ends unmarked and returns after that win.
  // The settings opened the second time only delay it, and it speaks once they are closed.
  comeHomeAndTapAtOnce("Play/PlayButton");
  Tap("StartButton");
  WaitForTheDeal();
  comeHomeAndTapAtOnce("SettingsButton");
  Tap("CloseButton");
  Await("the lesson", SeesAHint);
}

TEST_F(Tournaments, TheEndWaitsForAPopupAndThenTheChestComes) {
  StartAtHome(24, {.features = {"tournaments"}});
  HoldRankNearTheEnd(2);
  const int64_t undos = Owned(ItemType::Undo);
  Tap("WeeklyTournamentButton/Dish");
  WaitForPopup<WeeklyChallengeTournamentPopup>();
  PassTheEnd();
  Run(2);
  // The time is up, but the open popup holds the end back.
  EXPECT_TRUE(Tournament().IsTournamentStarted());

  Tap("WeeklyChallengeTournamentPopup/CloseButton");
  WaitForPopup<rewards::RewardsPopup>();
  EXPECT_FALSE(Shows(HomePlace::WeeklyTournament));
  WaitUntilHomeIsFree();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 2);
  // The fourth value of the event is the final rank.
  EXPECT_EQ(app::TrackedGenericEvents("leaderboards", "race_ended").at(0).at(3), "2");

  Relaunch();
  EXPECT_EQ(Owned(ItemType::Stars), 0);
  // Rank 4 gets no chest, so the day ends without a popup.
  HoldRankNearTheEnd(4);
  PassTheEnd();
  Run(1);
  EXPECT_FALSE(Tournament().IsTournamentStarted());
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
}

TEST_F(Tournaments, WhoDoesNothingAllDayWinsNoChest) {
  StartAtHome(14, {.features = {"tournaments"}});
  // A player without stars is first as the day begins; the chest must go by the rank at the end,
  // when the bots have collected theirs.
  EXPECT_EQ(Services::LocalLeaderboard().GetPlayerRank(), 1);
  PassTheEnd();
  Run(1);
  EXPECT_FALSE(Tournament().IsTournamentStarted());
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
}

TEST_F(Tournaments, AWinRightAfterADaysResultCountsInTheNextDay) {
  StartAtHome(24, {.features = {"tournaments"}});
  PassTheEnd();
  SeeItThrough();
  WinALevel();
  EXPECT_GT(Owned(ItemType::Stars), 0);
}

TEST_F(Tournaments, AWinRightAfterAWeeksResultCountsInTheNextWeek) {
  StartInLeague(LeagueTier::Silver);
  PassTheEnd();
  WaitForPopup<LeaguesTournamentEndedPopup>();
  WaitUntilHomeIsFree();
  WinALevel();
  Await("the next week", [] { return Services::LeaguesTournament().IsTournamentStarted(); });
  EXPECT_GT(Owned(ItemType::Stars), 0);
}

TEST_F(Tournaments, TheNextWeekBeginsAtHomeHoweverLateTheResultIsClosed) {
  StartInLeague(LeagueTier::Silver);
  // In the first pass the result stays open for an hour. In the second the game is closed for that
  // hour, and the result has to come back at launch.
  for (const bool isOpenedAgain : {false, true}) {
    PassTheEnd();
    WaitForPopup<LeaguesTournamentEndedPopup>();
    if (isOpenedAgain) Quit();
    PassTime(TimeSpan::FromHours(1));
    if (isOpenedAgain) Launch();
    WaitForPopup<LeaguesTournamentEndedPopup>();
    WaitUntilHomeIsFree();
    Await("the next week", [] { return Shows(HomePlace::WeeklyTournament); }, 5);
  }
}

TEST_F(Tournaments, OfflineThePlayerIsAloneAndNothingEnds) {
  StartAtHome(14, {.features = {"tournaments"}});
  auto& device = Services::GetService<sdk::YstraDeviceInfoService>();
  device.ForceOffline();
  PassTheEnd();
  Run(2);
  // Offline the bots vanish from the rows and the player has rank 0, which stands for no rank.
  EXPECT_EQ(Services::LocalLeaderboard().Entries().size(), 1u);
  EXPECT_EQ(List()->GetLeaderboardItem()->Data().rank, 0);
  EXPECT_TRUE(Tournament().IsTournamentStarted());

  device.ForceOnline();
  Run(1);
  // The end that was held back happens once the connection is there, so the list goes away.
  EXPECT_FALSE(Shows(HomePlace::Leaderboard));
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups()) << "Having been alone wins no chest";
}

TEST_F(Tournaments, TheLeaguesFollowARunningStarTournament) {
  StartAtHome(31, {.features = {"tournaments"}, .lessons = {"LeaguesTournamentTutorial"}});
  WinALevel();
  PassTime(TimeSpan::FromHours(3));
  const kit::Standings before = Tournament().Participants().Gather();
  Relaunch();
  EXPECT_TRUE(Services::LeaguesTournament().IsFeatureEnabled());
  // The leagues are available by now, but the star tournament already under way is played to its
  // end, with the same standings after the relaunch.
  EXPECT_EQ(Services::ActiveTournament().Type(), TournamentType::WeeklyChallenge);
  EXPECT_EQ(Tournament().Participants().Gather(), before);

  PassTheEnd();
  SeeItThrough();
  const tutorials::HintLog log;
  const int32_t stars = WinALevel();
  FollowTheLesson();
  EXPECT_EQ(log.texts,
            tutorials::TextsOf({"Tutorials.Meta.WeeklyLeagues.Text1", "Tutorials.Meta.WeeklyLeagues.Text2"}));
  EXPECT_TRUE(Services::LeaguesTournament().IsTournamentStarted());
  EXPECT_EQ(Owned(ItemType::Stars), stars);
  // The player's first league has nothing below it to fall to, so the table shows no such bar.
  EXPECT_EQ(std::ranges::count(LinesOfTheTable(), "DemotionBar"), 0);
}

TEST_F(Tournaments, InSilverRank3Rises7StaysAnd8FallsAsTheBarsSaid) {
  const std::pair<size_t, LeagueTier> cases[] = {
      {3, LeagueTier::Gold}, {7, LeagueTier::Silver}, {8, LeagueTier::Bronze}};
  StartInLeague(LeagueTier::Silver);
  for (const auto& [rank, league] : cases) {
    Services::PlayerData().GetPersistedData<LeaguesTournamentUserData>().Modify([](auto& week) {
      // The case before may have changed the league, and each case needs Silver. The same seed is
      // set again with it.
      week.League = LeagueTier::Silver;
      week.RandomSeed = 7;
    });
    HoldRankNearTheEnd(rank);
    Tap("WeeklyTournamentButton/Dish");
    WaitToSee("Up to the Gold League");
    // Three rows, four and three: ranks 1 to 3 rise, 4 to 7 stay and 8 to 10 fall. The cases 3, 7
    // and 8 lie right at the bars.
    EXPECT_THAT(LinesOfTheTable(), ElementsAre("row", "row", "row", "PromotionBar", "row", "row", "row", "row",
                                               "DemotionBar", "row", "row", "row"));
    Tap("LeaguesTournamentPopup/CloseButton");
    const int64_t coins = Coins();
    PassTheEnd();
    WaitForPopup<LeaguesTournamentEndedPopup>();
    Run(2);
    EXPECT_EQ(CurrentStopOfThePath(), base::TextOf(league));
    WaitUntilHomeIsFree();
    EXPECT_EQ(League(), league) << rank;
    // Only the rise pays coins here; staying and falling leave them alone.
    EXPECT_EQ(Coins() > coins, rank == 3);
    Await("the next week", [] { return Shows(HomePlace::WeeklyTournament); }, 5);
    EXPECT_EQ(Owned(ItemType::Stars), 0);
  }
}

TEST_F(Tournaments, TheLastDaysReminderSaysWhereTheRankLeads) {
  const std::tuple<LeagueTier, size_t, std::string> cases[] = {{LeagueTier::Silver, 8, "Demoting"},
                                                               {LeagueTier::Silver, 5, "Hype"},
                                                               {LeagueTier::Silver, 3, "Promoting"},
                                                               {LeagueTier::Diamond, 1, "Hype2"}};
  StartInLeague(LeagueTier::Silver);
  // With 30 hours left the last day is still 6 hours ahead, so there is something to plan.
  PassTimeUntilLeft(TimeSpan::FromHours(30));
  const auto week = Services::PlayerData().GetPersistedData<LeaguesTournamentUserData>();
  const base::DateTime lastDay = base::DateTime::FromUnixSeconds(week.Value().EndSecond).AddDays(-1);
  for (const auto& [league, rank, name] : cases) {
    // Only the league is changed, not the week, so the expected moment is the same in all four
    // cases.
    week.Modify([tier = league](auto& data) { data.League = tier; });
    ReachRank(rank);
    const app::Reminders planned = app::PlannedReminders(device::ReminderOrder::Leagues);
    ASSERT_THAT(planned, ElementsAre(testing::Key("Events.WeeklyLeagues." + name)));
    EXPECT_NEAR((planned.begin()->second - lastDay).TotalSeconds(), 0, 1);
  }
  app::ExpectTheServersCopyToBeWhole<LeaguesTournamentUserData>();

  Tap("WeeklyTournamentButton/Dish");  // The end waits for the popup.
  PassTheEnd();
  EXPECT_TRUE(Services::LeaguesTournament().IsTournamentStarted());
  // The popup keeps the week started although its time is over, and a finished week must not plan
  // a reminder.
  EXPECT_THAT(app::PlannedReminders(device::ReminderOrder::Leagues), testing::IsEmpty());
}

TEST_F(Tournaments, AWeekSurvivesARestartButNotAClockSetBack) {
  StartInLeague(LeagueTier::Gold);
  PassTime(TimeSpan::FromHours(50));
  WinALevel();
  const kit::Standings before = Tournament().Participants().Gather();
  Relaunch();
  EXPECT_EQ(Tournament().Participants().Gather(), before);
  EXPECT_EQ(Services::LeaguesTournament().GetFinalStandings().back().value, before.front().value);

  const int64_t week = Tournament().Id();
  // About 50 hours of the week have passed, and four days are 96, so the clock lands some 46 hours
  // before its start, in an earlier week.
  PassTime(TimeSpan::FromDays(-4));
  Relaunch();
  EXPECT_LT(Tournament().Id(), week);
  EXPECT_EQ(League(), LeagueTier::Gold);
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
}

TEST_F(Tournaments, AWrongDateCostsNoLeague) {
  StartInLeague(LeagueTier::Gold);
  PassTime(TimeSpan::FromDays(1));
  const int64_t week = Tournament().Id();
  const base::DateTime today = base::Clock::UtcNow();
  // Days from today, visited in order. The pairs pass through two other weeks before the return,
  // so the right one must be remembered for longer than a single change.
  for (const std::vector<int>& visits : std::vector<std::vector<int>>{{30}, {-30}, {30, 37}, {-30, -23}}) {
    SCOPED_TRACE(testing::PrintToString(visits));
    for (const int days : visits) {
      PassTimeUntil(today.AddDays(days));
      SeeItThrough();
      // Waits until another week has really started; otherwise coming back would prove nothing.
      Await("the wrong week", [week] { return Tournament().IsTournamentStarted() && Tournament().Id() != week; });
    }
    PassTimeUntil(today);
    SeeItThrough();
    Await("this week", [] { return Shows(HomePlace::WeeklyTournament); }, 5);
    EXPECT_EQ(Tournament().Id(), week);
    EXPECT_EQ(League(), LeagueTier::Gold);
  }
}

TEST_F(Tournaments, AWinInTheNextWeekOnAWrongDateCostsNoLeagueInIt) {
  StartInLeague(LeagueTier::Gold);
  // Closes whatever is open each time it is asked, so waiting on it also answers the results that
  // come up in between.
  const auto isInAWeek = [this] {
    SeeItThrough();
    return Tournament().CanShowLeaderboardWidget();
  };
  for (const bool isAwayInTheNext : {false, true}) {
    PassTime(TimeSpan::FromDays(7));
    Await("a week", isInAWeek);
    // The stars make the early visit to the next week count as played before the clock goes back.
    Give(ItemType::Stars, 5);
    PassTime(TimeSpan::FromDays(-7));
    Await("a week", isInAWeek);
    HoldRankNearTheEnd(5);
    PassTheEnd();
    if (isAwayInTheNext) {
      PassTime(TimeSpan::FromDays(8));
    } else {
      Await("a week", isInAWeek);
      HoldRankNearTheEnd(1);
      PassTheEnd();
    }
    Await("a week", isInAWeek);
    // In the first pass rank 5 keeps Gold and rank 1 then rises to Platinum. The second pass
    // starts there: rank 5 keeps it, and being away for the following week must not cost it.
    EXPECT_EQ(League(), LeagueTier::Platinum) << isAwayInTheNext;
  }
}

TEST_F(Tournaments, AWeekThatAWrongDateHasEndedBeginsAnewThoughTheNextIsNear) {
  StartInLeague(LeagueTier::Gold);
  // Each slip is longer than the time left: 48 hours against 30 and 11, and 24 against 10. The
  // hours fall from pass to pass because all three use the same week and its clock only moves on.
  for (const auto& [hoursLeft, slip] : {std::pair{30, 2}, {11, 2}, {10, 1}}) {
    PassTimeUntilLeft(TimeSpan::FromHours(hoursLeft));
    const int64_t week = Tournament().Id();
    for (const int days : {slip, -slip}) {
      PassTime(TimeSpan::FromDays(days));
      SeeItThrough();
      Await("a week", [] { return Tournament().IsTournamentStarted(); });
    }
    EXPECT_EQ(Tournament().Id(), week);
    EXPECT_EQ(League(), LeagueTier::Gold) << hoursLeft;
  }
}

TEST_F(Tournaments, AWeekWhoseEarlyEndIsSeenOnTheRightDateGoesOn) {
  StartInLeague(LeagueTier::Gold);
  const int64_t week = Tournament().Id();
  for (const int days : {7, -7}) {
    PassTime(TimeSpan::FromDays(days));
    // Two seconds let the end be noticed but answer nothing, so the result is first dealt with
    // after the date is right again.
    Run(2);
  }
  SeeItThrough();
  Await("the week", [] { return Tournament().IsTournamentStarted(); });
  EXPECT_EQ(Tournament().Id(), week);
  EXPECT_EQ(League(), LeagueTier::Gold);
}

TEST_F(Tournaments, AnHourBackAcrossTheWeeksStartTakesNothing) {
  StartInLeague(LeagueTier::Gold);
  WinALevel();
  const int32_t stars = StarsOfThePlayer();
  const int64_t week = Tournament().Id();
  // The week has only just begun, so two hours back lie in the one before.
  for (const int hours : {-2, 2}) {
    PassTime(TimeSpan::FromHours(hours));
    // Starting a level and giving it up brings the player home anew on each date without winning
    // stars.
    PlayTheNextLevel();
    GiveUp();
    SeeItThrough();
  }
  EXPECT_EQ(Tournament().Id(), week);
  EXPECT_EQ(StarsOfThePlayer(), stars);
  EXPECT_EQ(League(), LeagueTier::Gold);
}

TEST_F(Tournaments, TheStarChestIsPaidOnceWhereverTheGameIsKilled) {
  StartAtHome(24, {.features = {"tournaments"}});
  HoldRankNearTheEnd(1);
  const int64_t wildcards = Owned(ItemType::WildCard);
  // The first block is what gets interrupted, the second what must hold afterwards. The chest may
  // have been paid or still be waiting at that point, so pending popups are seen through before
  // counting.
  KillAtEveryWrite(
      [&] {
        PassTheEnd();
        WaitForPopup<rewards::RewardsPopup>();
      },
      [&] {
        SeeItThrough();
        EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
      });
}

TEST_F(Tournaments, ALeaguePaysAndMovesOnceWhereverTheGameIsKilled) {
  StartInLeague(LeagueTier::Silver);
  HoldRankNearTheEnd(1);
  const int64_t wildcards = Owned(ItemType::WildCard);
  KillAtEveryWrite(
      [&] {
        PassTheEnd();
        Tap("ContinueButton");
        WaitForPopup<rewards::RewardsPopup>();
      },
      [&] {
        SeeItThrough();
        EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
        // A second move would show as Platinum, a lost one as Silver.
        EXPECT_EQ(League(), LeagueTier::Gold);
      });
}

TEST_F(Tournaments, ALeagueWhoseTableCannotBeShownPaysAllTheSameAndOnce) {
  StartInLeague(LeagueTier::Silver);
  HoldRankNearTheEnd(1);
  const int64_t wildcards = Owned(ItemType::WildCard);
  // Replaces the popup's layout with text that cannot be read, so the result fails to open.
  AddAsset("leagues_tournament_ended_popup.templet", "Torn +");
  PassTheEnd();
  Run(2);
  EXPECT_FALSE(TakeErrors().empty());
  // Checks once before and once after a relaunch, which would reveal a payment repeated at the
  // start.
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
    EXPECT_EQ(League(), LeagueTier::Gold);
    Relaunch();
  }
}

TEST_F(Tournaments, ADayThatBeganOnAClockThatWasAheadGivesWayToToday) {
  StartAtHome(14, {.features = {"tournaments"}});
  PassTime(TimeSpan::FromDays(30));
  Relaunch();
  Relaunch();
  PassTime(TimeSpan::FromDays(-30));
  Relaunch();
  // A day kept from the clock that was ahead would still have about a month to run.
  EXPECT_LE(Tournament().Time().Remaining(), TimeSpan::FromDays(1));
  EXPECT_EQ(Tournament().Participants().Count(), 10);
}

TEST_F(Tournaments, ADaysStarsOutliveAWrongDate) {
  StartAtHome(14, {.features = {"tournaments"}});
  WinALevel();
  const int32_t stars = StarsOfThePlayer();
  for (const double days : {-0.5, -1.0, -3.0, 1.0, 3.0}) {
    SCOPED_TRACE(days);
    // Goes away and comes back by the same amount. The stars are compared only after the return,
    // since another day may be running in between; ten participants and at most a day left must
    // hold on both dates.
    for (const double by : {days, -days}) {
      PassTime(TimeSpan::FromDays(by));
      PlayTheNextLevel();
      GiveUp();
      SeeItThrough();
      EXPECT_EQ(Tournament().Participants().Count(), 10);
      EXPECT_LE(Tournament().Time().Remaining(), TimeSpan::FromDays(1));
    }
    EXPECT_EQ(StarsOfThePlayer(), stars);
  }
}

TEST_F(Tournaments, ADaysStarsComeBackWhereverTheGameIsKilled) {
  StartAtHome(14, {.features = {"tournaments"}});
  WinALevel();
  const int32_t stars = StarsOfThePlayer();
  const base::DateTime today = base::Clock::UtcNow();
  PassTime(TimeSpan::FromDays(-3));
  Relaunch();
  // The stars must really be gone on the earlier date, or their return would prove nothing.
  ASSERT_EQ(StarsOfThePlayer(), 0);
  const auto putTheDateRight = [&] {
    // Goes to a fixed date instead of moving by three days, so the step can be repeated after a
    // kill without overshooting.
    PassTimeUntil(today);
    SeeItThrough();
  };
  KillAtEveryWrite(putTheDateRight, [&] {
    putTheDateRight();
    EXPECT_EQ(StarsOfThePlayer(), stars);
  });
}

TEST_F(Tournaments, AnEndThatAWrongDateBringsTwiceIsPaidOnce) {
  using Start = std::function<void()>;
  const Start starts[] = {[this] { StartAtHome(24, {.features = {"tournaments"}}); },
                          [this] { StartInLeague(LeagueTier::Silver); }};
  for (const Start& start : starts) {
    start();
    HoldRankNearTheEnd(1);
    const int32_t stars = StarsOfThePlayer();
    const int64_t wildcards = Owned(ItemType::WildCard);
    // Brings the end for the first time; going back three days returns to the last minute, from
    // which PassTheEnd brings it again. Rank 1 is worth one wildcard, and the count must stay at
    // one more through both.
    PassTime(TimeSpan::FromDays(3));
    SeeItThrough();
    EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
    PassTime(TimeSpan::FromDays(-3));
    SeeItThrough();
    EXPECT_EQ(StarsOfThePlayer(), stars);
    PassTheEnd();
    SeeItThrough();
    EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
    // Closes the game so that the next kind of tournament can start from the beginning.
    Quit();
  }
}

TEST_F(Tournaments, ADaysEndThatAWrongDateHasHiddenIsPaidAllTheSame) {
  StartAtHome(24, {.features = {"tournaments"}});
  EXPECT_EQ(WildcardsAfterAHiddenEnd(), 1);
}

TEST_F(Tournaments, AWeeksEndThatAWrongDateHasHiddenIsPaidAllTheSame) {
  StartInLeague(LeagueTier::Silver);
  EXPECT_EQ(WildcardsAfterAHiddenEnd(), 1);
  EXPECT_EQ(League(), LeagueTier::Gold);
}

TEST_F(Tournaments, OnlyChangesOfTheStandingAreAnnounced) {
  StartInLeague(LeagueTier::Bronze);
  // Sets the standing to compare with before anyone listens, so this first calculation is not
  // among the events heard.
  Services::LocalLeaderboard().GenerateEntries(0);
  std::vector<std::string> heard;
  const auto listening = Services::EventBus().Listen<LeaderboardPlayerRankUpdatedEvent>(
      [&](const LeaderboardPlayerRankUpdatedEvent& event) {
        heard.push_back(base::TextOf(event.RankUpdateReason) + " " + std::to_string(event.Stars));
      });
  // Nothing has changed yet, so this must stay silent. After two days the bots have moved and the
  // same event gives the first line; the stars from ReachRank give the second.
  Services::EventBus().Publish(scenes::ApplicationFocusEvent{true});
  PassTime(TimeSpan::FromDays(2));
  Services::EventBus().Publish(scenes::ApplicationFocusEvent{true});
  ReachRank(1);
  EXPECT_THAT(heard, ElementsAre("bot_update 0", "player_got_stars " + std::to_string(StarsOfThePlayer())));
}

TEST_F(Tournaments, TheNewLayoutsLessonLeadsToTheButton) {
  StartAtHome(20, {.features = {"tournaments"}, .lessons = {"MetaUITutorial"}});
  Await("the lesson", SeesAHint);
  FollowAHint();
  Await("the second step", SeesAHint);
  // The second hint leads to the tournament button, so following it opens the popup.
  FollowAHint();
  WaitForPopup<WeeklyChallengeTournamentPopup>();
}

TEST_F(Tournaments, TheStreakHelpHasThreePages) {
  StartInLevel(12, {.features = {"tournaments"}});
  Services::GetService<hud::IStreaksInformation>().OpenStreaksPopup();
  for (const char* words : {"fill the row", "A full row", "in turns"}) {
    WaitToSee(words);
    // The last page changes the button's words but not its name, so the same tap closes the popup
    // there.
    EXPECT_TRUE(Sees(words == std::string_view("in turns") ? "Got it" : "Next"));
    Tap("NextButton");
    // A double click turns one page.
    engine::Finger::Tap(engine::Input::Position());
  }
  WaitForNoPopup();
}

// In how many of a hundred weeks so many stars reach that rank or a better one.
int WeeksWithRank(LeagueTier league, int32_t stars, int rank) {
  const TimeSpan week = TimeSpan::FromDays(7);
  int weeks = 0;
  for (int32_t seed = 0; seed < 100; ++seed) {
    const auto& configuration = *Settings::LeaguesTournament().GetConfigurationForTier(league);
    const kit::PredefinedTournamentParticipantsProvider bots(GenerateLeagueEntries(configuration, week, seed), {0, {}});
    // Strictly more: a bot with equal stars is not ahead, as the player wins ties.
    const auto isAhead = [stars](const kit::TournamentParticipant& bot) { return bot.value > stars; };
    // A rank is one more than the number of bots ahead. For rank 3, two ahead count as reached and
    // three do not.
    if (std::ranges::count_if(bots.GetParticipantsAtTime(week), isAhead) < rank) ++weeks;
  }
  return weeks;
}

// Adds nothing but its name, by which a test filter can pick out or leave out this long run.
class LongLeagues : public Tournaments {};

TEST_F(LongLeagues, TenWinsADayRiseOutOfBronzeAndSeldomWinDiamond) {
  StartInLeague(LeagueTier::Bronze);
  // Keeps the ten levels from running the player out of coins.
  Give(ItemType::Coins, 100'000'000);
  for (int win = 0; win < 10; ++win) WinALevel();
  // Ten wins make one day, so a day of 20 stars would stand for a week of 140.
  const int32_t weekly = StarsOfThePlayer() * 7;
  RecordProperty("starsAWeek", weekly);
  // Bronze must be left in at least 95 of the 100 weeks, while first place in Diamond may come in
  // at most 10.
  EXPECT_GE(WeeksWithRank(LeagueTier::Bronze, weekly, 3), 95) << weekly;
  EXPECT_LE(WeeksWithRank(LeagueTier::Diamond, weekly, 1), 10) << weekly;
}

}  // namespace
}  // namespace tournaments
