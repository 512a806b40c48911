/*
 * Plays whole races through the game's own screens: joining, winning and losing streaks, rivals
 * who finish first, windows that close, restarts, wrong dates, reminders and lessons. Rally brings
 * the player home at a level where races are open; the tests then start a race, set or earn a
 * streak, move the clock and look at popups, the saved record and the items owned. The undo in the
 * first tier's chest serves as proof of payment. One test leaves the screens aside and simulates
 * many evenings to keep the odds of winning in balance.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "features/race/race_bots.h"
#include "features/race/race_popups.h"
#include "features/race/race_records.h"
#include "features/race/testing/racing.h"
#include "features/race/tier_checklist.h"
#include "kit/flows.h"
#include "kit/home/home_screen.h"
#include "rewards/popup/rewards_popup.h"
#include "tutorials/testing/hint_log.h"

namespace race {
namespace {

using base::TimeSpan;
using rules::ItemType;

// Stories begin on a Wednesday at noon.
class Rally : public app::RegularPlayer {
 protected:
  // With 43 the button would not show yet.
  void Arrive() { StartAtHome(44, {.features = {"race"}}); }
  static bool ShowsTheButton() { return kit::HomeScreen::Current()->Shows(kit::HomePlace::Race); }
  // This is what is left of the event's window. A race takes its length from it when it starts, so
  // both end together.
  static TimeSpan TimeLeft() { return Services::EpisodeRaceEvent().Time().Remaining(); }

  // Those that the first invitation shows, from tier 1.
  std::vector<bool> GlowingChests() {
    const auto popup = WaitForPopup<EpisodeRaceStartPopup>();
    Run(0.5f);
    std::vector<bool> glows;
    for (const auto& tier : popup->Owner().FirstBelow<EpisodeRaceTierChecklist>()->ActiveViews()) {
      glows.push_back(tier->Owner().Find("Glow")->IsActive());
    }
    return glows;
  }

  // Both happen in the level.
  int64_t ChestsForAThirdWin(const std::function<void()>& first, const std::function<void()>& second) {
    // With two wins set beforehand, a win in either step would be the third. The result is the
    // number of undos gained: 1 when the chest was paid, 0 when it was not.
    Arrive();
    StartARace();
    SetStreak(2);
    const int64_t undos = Owned(ItemType::Undo);
    JumpIntoLevel(44);
    first();
    second();
    CollectTheRewards();
    Run(1);
    WaitUntilHomeIsFree();
    return Owned(ItemType::Undo) - undos;
  }
};

TEST_F(Rally, ThreeWinsInARowBringTheChestAndTheNextTier) {
  Arrive();
  OpenThePlayPopup();
  Tap("RaceWidget/JoinButton");
  EXPECT_EQ(GlowingChests(), (std::vector{true, false, false}));
  Tap("EpisodeRaceStartPopup/StartButton");
  WaitToSee("Finding rivals");
  WaitToSee("Win 3 levels in a row!");
  Tap("EpisodeRacePopup/PlayButton");
  WaitToSee("0/3");
  Tap("StartButton");
  WaitForTheDeal();
  // Two wins leave the streak at 2 of 3. The third comes after the loop, because its rewards need
  // watching.
  for (const int32_t level : {45, 47}) {
    PlayToTheWin();
    CollectTheRewards();
    JumpIntoLevel(level);
  }
  PlayToTheWin();
  // Counted after the win but before the rewards, so that the chest's undo is the difference.
  const int64_t undos = Owned(ItemType::Undo);
  CollectTheRewards();
  WaitToSee("You won the race!");
  WaitForPopup<rewards::RewardsPopup>()->Close();
  WaitToSee("Ready for the Caramel Cup?");
  EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
  // Index 0 stays unused; the 1 is the win in tier 1.
  EXPECT_EQ(Services::PlayerData().GetPersistedData<EpisodeRaceEventUserData>().Value().tournamentWinsByTier,
            (std::vector{0, 1}));
  app::ExpectTheServersCopyToBeWhole<EpisodeRaceEventUserData>();

  // Putting the next tier off must not lose it: the button at home opens the same offer again.
  Tap("LaterButton");
  Tap("EpisodeRaceButton/Dish");
  Tap("EpisodeRaceWinPopup/StartButton");
  WaitToSee("Win 5 levels in a row!");
  // Two starts, for tier 1 and tier 2, three levels that counted, and one race that has ended.
  EXPECT_EQ(app::TrackedGenericEvents("episode_race", "race_start").size(), 2u);
  EXPECT_EQ(app::TrackedGenericEvents("episode_race", "gameround").size(), 3u);
  EXPECT_EQ(app::TrackedGenericEvents("episode_race", "race_end").size(), 1u);
}

TEST_F(Rally, AQuitOrARetryEndsTheStreakButOneThatIsTakenBackDoesNot) {
  Arrive();
  StartARace();
  SetStreak(2);
  JumpIntoLevel(44);
  ChooseFromTheMenu("EndGame");
  WaitToSee("Your winning streak would end here!");
  TapText("Keep playing");
  WaitForNoPopup();
  // Opening the menu and backing out is no end of a level, so the streak stays.
  EXPECT_EQ(Race().PlayerValue(), 2);
  app::ExpectTheServersCopyToBeWhole<EpisodeRaceTournamentUserData>();
  TryAgain();
  EXPECT_EQ(Race().PlayerValue(), 0);
  // The retry has just reset the streak, so giving up needs a new one to break.
  SetStreak(2);
  GiveUp();
  EXPECT_EQ(Race().PlayerValue(), 0);
}

TEST_F(Rally, ACompleteStreakWinsThoughTheWayLeadsStraightIntoALevelThatIsLost) {
  Arrive();
  StartARace();
  SetStreak(2);
  JumpIntoLevel(44);
  PlayToTheWin();
  CollectTheRewards();
  JumpIntoLevel(45);
  // This loss comes with the streak at 3 of 3, where CanStreakChange already says no, so it can't
  // set it back to 0.
  GiveUp();
  WaitToSee("You won the race!");
  WaitForPopup<rewards::RewardsPopup>()->Close();
  WaitToSee("Ready for the Caramel Cup?");
}

TEST_F(Rally, AStreakIsNotAtRiskOnceTheRaceIsOver) {
  Arrive();
  StartARace();
  SetStreak(2);
  JumpIntoLevel(44);
  // With no time remaining no level counts any more, so the menu has nothing to warn of.
  PassTime(TimeLeft());
  ChooseFromTheMenu("EndGame");
  WaitToSee("Keep playing");
  EXPECT_FALSE(Sees("Your winning streak would end here!"));
}

TEST_F(Rally, ABotThatGetsThereFirstBringsAnotherTry) {
  Arrive();
  StartARace(2);
  const int64_t coins = Coins();
  // An hour late on purpose: the bots stop at the first win, so the winner is still the one in
  // front.
  PassTime(TimeOfTheFirstBot() + TimeSpan::FromHours(1));
  WaitToSee(Race().Participants().OrderedByValue().front().name + " won the race.");
  Tap("EpisodeRaceLosePopup/StartButton");
  WaitForPopup<EpisodeRacePopup>();
  // A loss repeats the tier and only raises the number of attempts, at no cost in coins.
  EXPECT_EQ(Race().TierSettings().tier, 2);
  EXPECT_EQ(Race().NumberOfRacesStarted(), 2);
  EXPECT_EQ(Coins(), coins);
}

TEST_F(Rally, OnlyTheWinnerIsCheered) {
  // A complete streak wins. The other two runs lose, one close to the target and one with nothing.
  for (const int32_t wins : {3, 2, 0}) {
    const bool isWon = wins == 3;
    Arrive();
    StartARace();
    SetStreak(wins);
    // Without a full streak it takes a bot's win to decide the race.
    if (!isWon) PassTime(TimeOfTheFirstBot());
    WaitForPopup<EpisodeRacePopup>();
    Run(1);
    EXPECT_EQ(Sees("You won the race!"), isWon);
    EXPECT_EQ(engine::SceneObject::FindNamed("Rays") != nullptr, isWon);
    if (isWon) WaitForPopup<rewards::RewardsPopup>()->Close();
    WaitToSee(isWon ? "What a race!" : "Next time!");
    Quit();
  }
}

TEST_F(Rally, ItWaitsForItsLevelAndEachWindowBeginsAtTheFirstTier) {
  StartAtHome(43, {.features = {"race"}});
  EXPECT_FALSE(ShowsTheButton());
  JumpIntoLevel(44);
  GiveUp();
  StartARace(3);
  Tap("EpisodeRaceButton/Dish");
  WaitForPopup<EpisodeRacePopup>();
  // The window closes while the race popup is open, which must go away by itself and leave nothing
  // waiting at home.
  PassTime(TimeLeft());
  WaitForNoPopup();
  Run(1);
  EXPECT_FALSE(ShowsTheButton());
  EXPECT_TRUE(kit::IsIdleAtHome());

  // By now the next window is open. The race left behind was in tier 3, yet the new one asks for
  // the 3 wins of tier 1.
  PassTime(TimeSpan::FromDays(5));
  Tap("EpisodeRaceButton/Dish");
  Tap("EpisodeRaceStartPopup/StartButton");
  WaitToSee("Win 3 levels in a row!");
}

TEST_F(Rally, TheChestIsPaidOnceWhereverTheGameIsKilledEvenIfTheWindowCloses) {
  Arrive();
  StartARace();
  SetStreak(3);
  const int64_t undos = Owned(ItemType::Undo);
  // Fixed before the kills begin, as TimeLeft changes with the clock.
  const base::DateTime end = base::Clock::UtcNow() + TimeLeft();
  int starts = 0;
  KillAtEveryWrite([] { WaitForPopup<rewards::RewardsPopup>(); },
                   [&] {
                     // On every second start, once the race is closed, the clock moves to the end
                     // of the window. The chest then has to be paid without an open event.
                     if (++starts % 2 == 0 && !Race().IsTournamentStarted()) PassTimeUntil(end);
                     Run(0.5f);
                     WaitUntilHomeIsFree();
                     EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
                   });
  // Makes sure that the game was really started again several times.
  EXPECT_GT(starts, 3);
}

TEST_F(Rally, AStreakThatIsCompleteInTimeWinsThoughThePlayerComesHomeAfterTheEnd) {
  // The third win is counted while time remains, so coming home late doesn't take it away.
  EXPECT_EQ(ChestsForAThirdWin([this] { PlayToTheWin(); }, [this] { PassTime(TimeLeft()); }), 1);
}

TEST_F(Rally, AWinAfterTheEndCompletesNoStreak) {
  // The same steps the other way round: the win finds the race over and leaves the streak at 2.
  EXPECT_EQ(ChestsForAThirdWin([this] { PassTime(TimeLeft()); }, [this] { PlayToTheWin(); }), 0);
}

TEST_F(Rally, ARaceThatNobodyHasWonEndsWithoutAPrize) {
  Arrive();
  // The race gets only these ten seconds as its length.
  PassTime(TimeLeft() - TimeSpan::FromSeconds(10));
  StartARace();
  const int64_t undos = Owned(ItemType::Undo);
  // Small steps, so that a popup that shows up only briefly is noticed too.
  while (TimeLeft() > TimeSpan::Zero()) {
    Run(0.05f);
    ASSERT_FALSE(SeesPopup<EpisodeRacePopup>());
  }
  Run(1);
  EXPECT_FALSE(Race().IsTournamentStarted());
  EXPECT_EQ(Owned(ItemType::Undo), undos);
}

TEST_F(Rally, WhoHasARaceLeftIsRemindedOfTheEndAndEveryoneOfTheReturn) {
  Arrive();
  app::ExpectReminders(device::ReminderOrder::Race, {});
  StartARace(3);
  app::ExpectReminders(device::ReminderOrder::Race, {{"Events.RaceEnding", base::DateTime::Utc(2025, 6, 6)}});
  // Tier 3 asks for more wins than the first, so the target comes from its own row.
  SetStreak(Race().TierSettings().levelsWinStreak);
  WaitForPopup<rewards::RewardsPopup>();
  // The last tier is won, so there is no race left whose end matters.
  app::ExpectReminders(device::ReminderOrder::Race, {});
  PassTime(TimeSpan::FromDays(2));
  // The window has closed by now, and the reminder speaks of the next one, a week after the first.
  app::ExpectReminders(device::ReminderOrder::Race, {{"Events.RaceReady", base::DateTime::Utc(2025, 6, 11)}});
}

TEST_F(Rally, OutlivesAWrongDate) {
  Arrive();
  StartARace(2);
  SetStreak(3);
  const base::DateTime moment = base::Clock::UtcNow() + TimeSpan::FromMinutes(15);
  PassTimeUntil(moment);
  // To be compared with the standings at the very same moment after each detour.
  const kit::Standings before = Race().Participants().Gather();
  for (const double days : {-0.6, -3.0, -7.0, 7.0}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    // Negative days turn the clock back, so the game restarts before the race began as well as
    // long after it.
    PassTime(TimeSpan::FromDays(days));
    RestartInPlace();
    // An invitation tracks the player's rank, so there are other rivals meanwhile.
    Race().PlayerRank();
    PassTimeUntil(moment);
    EXPECT_TRUE(Race().IsTournamentStarted());
    EXPECT_EQ(Race().TierSettings().tier, 2);
    // The bots are made from the saved seed and placed by the time elapsed, so the same moment
    // gives the same standings.
    EXPECT_EQ(Race().Participants().Gather(), before);
  }
}

TEST_F(Rally, AWonRaceWhoseEndAWrongDateHasHiddenIsPaidAllTheSame) {
  Arrive();
  StartARace();
  SetStreak(2);
  JumpIntoLevel(44);
  PlayToTheWin();
  const int64_t undos = Owned(ItemType::Undo);
  // A week back and nine days ahead end two days after the win, when the window has closed. The
  // chest is due nonetheless.
  for (const int days : {-7, 9}) {
    Quit();
    PassTime(TimeSpan::FromDays(days));
    Launch();
    WaitUntilHomeIsFree();
  }
  EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
}

TEST_F(Rally, ALostRaceWhoseEndAWrongDateHasHiddenShowsNoResult) {
  Arrive();
  StartARace();
  SetStreak(1);
  // Together these lead to a week after the start. The race ran out unseen in between, so its loss
  // is not announced.
  for (const int days : {-7, 14}) {
    PassTime(TimeSpan::FromDays(days));
    Run(0.5f);
    EXPECT_FALSE(SeesPopup<EpisodeRacePopup>());
    WaitUntilHomeIsFree();
  }
}

TEST_F(Rally, ARestartInTheLastHourShowsTheSameBots) {
  Arrive();
  PassTime(TimeLeft() - TimeSpan::FromHours(1));
  StartARace(3);
  const base::DateTime moment = base::Clock::UtcNow() + TimeSpan::FromMinutes(55);
  Tap("EpisodeRaceButton/Dish");
  PassTimeUntil(moment);
  const kit::Standings before = Race().Participants().Gather();
  // The comparison would say little if the bots had hardly set off.
  ASSERT_GT(Race().Time().Elapsed(), TimeSpan::FromMinutes(10));
  Quit();
  Launch();
  PassTimeUntil(moment);
  EXPECT_EQ(Race().Participants().Gather(), before);
}

TEST_F(Rally, AnEveningOfTenWinsOftenTakesTheFirstTierAndSeldomTheLast) {
  Arrive();
  const auto eveningsWon = [](int32_t tier) {
    const EpisodeRaceTierSettingsData& row = *Settings::EpisodeRaceTournament().GetSettingsForTier(tier);
    // The simulated player takes 150 to 329 seconds for a level and wins 70 in 100.
    const EpisodeRaceBotSetting player{150, 330, 0.7f};
    base::Random random(1);
    int won = 0;
    for (int evening = 0; evening < 1000; ++evening) {
      const int64_t firstBot = FirstBotWinningSecond(GenerateEntries(row, random), row.levelsWinStreak, 86'400);
      int32_t second = 0;
      int32_t streak = 0;
      // Only a won level adds to the ten; a loss costs time and the streak. Win, win, loss, win
      // gives streaks of 1, 2, 0, 1 and wins of 1, 2, 2, 3.
      for (int wins = 0; wins < 10 && streak < row.levelsWinStreak; wins += streak > 0) {
        streak = PlayALevel(player, second, random) ? streak + 1 : 0;
      }
      // The player must be strictly faster than the first bot, whose second is at most the day's
      // length.
      won += streak == row.levelsWinStreak && second < firstBot;
    }
    RecordProperty("tier" + std::to_string(tier), won);
    return won;
  };
  EXPECT_GT(eveningsWon(1), 650);
  // Out of 1000 evenings, that is more than 8 and fewer than 25 in a hundred.
  EXPECT_THAT(eveningsWon(3), testing::AllOf(testing::Gt(80), testing::Lt(250)));
}

TEST_F(Rally, TheLessonsLeadIntoTheFirstRaceAndOnToTheSecond) {
  StartAtHome(44, {.features = {"race"},
                   .lessons = {"EpisodeRaceMetaButtonTutorial", "EpisodeRaceStartPopupTutorial",
                               "EpisodeRaceWinPopupTutorial"}});
  const tutorials::HintLog log;
  // Follows hints until there is none left and the race is on; either alone would stop too early
  // or too late.
  Await("the first race", [this] { return !FollowAHint() && Race().IsTournamentStarted(); });
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.EpisodeRace.Text1", "Tutorials.Meta.EpisodeRace.Text2"}));
  Tap("EpisodeRacePopup/CloseButton");
  SetStreak(3);
  WaitForPopup<rewards::RewardsPopup>()->Close();
  Await("the second tier", [this] { return !FollowAHint() && Race().TierSettings().tier == 2; });
  EXPECT_EQ(log.texts.back(), "Ready for the Caramel Cup?");
}

TEST_F(Rally, WhatElseWaitsAtHomeComesAfterTheFirstRaceHasBeenSeen) {
  StartAtHome(44,
              {.features = {"race"}, .lessons = {"EpisodeRaceMetaButtonTutorial", "EpisodeRaceStartPopupTutorial"}});
  const base::Task<> prize =
      kit::QueueAtHome("RestoreRewards", [] { return std::make_shared<kit::PopupFlow>([] { return nullptr; }); });
  Await("the lanes", [this] { return !FollowAHint() && SeesPopup<EpisodeRacePopup>(); });
  // The open race popup still holds the queue; closing it lets the prize through.
  EXPECT_FALSE(prize.IsDone());
  Tap("EpisodeRacePopup/CloseButton");
  Await("the prize", [&prize] { return prize.IsDone(); });
}

TEST_F(Rally, WhoeverHasStartedARaceIsNotKeptFromLaterLessons) {
  Arrive();
  StartARace();
  // Makes the lesson due again although a race has been started, which is what has to hold it
  // back.
  Services::Tutorials().UnmarkTutorialAsFinished("EpisodeRaceMetaButtonTutorial");
  const auto takesTheVisit = [] {
    Services::Tutorials().EnterTutorialState();
    return Services::Tutorials().IsAnyTutorialRunning();
  };
  EXPECT_FALSE(takesTheVisit());
  // Sets the number of races started back to 0 but leaves the phase as it is, and now the lesson
  // may take the visit.
  Race().ResetTier();
  EXPECT_TRUE(takesTheVisit());
}

}  // namespace
}  // namespace race
