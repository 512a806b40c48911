/*
 * Checks the daily tasks from the draw of the variants to the payment of the last milestone. The
 * first tests call SelectVariantsForDay directly; the others start a player at home, mostly with
 * decks of chosen variants, and move them by real play or by TrackProgress. They then compare
 * progress, coins, items, reminders and tracked events, also across kills, midnights and wrong
 * dates. The last test plays from a new player's first level until the tasks replace the quests.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/session/control_events.h"
#include "contracts/session/end_game_data.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "features/daily_tasks/daily_tasks_popup.h"
#include "features/daily_tasks/testing/decks.h"
#include "features/login_calendar/calendar_service.h"
#include "features/quests/quests_service.h"
#include "features/stake/betup_service.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/home/home_screen.h"
#include "rewards/play/play_popup_controller.h"
#include "rewards/popup/rewards_popup.h"

namespace daily_tasks {
namespace {

using base::TimeSpan;
using rules::ItemType;
using testing::ElementsAre;
using enum TaskVariant;

TEST(DailyTaskVariants, ADayHasThreeTypesAndNoneOfYesterdaysVariants) {
  const Variants all = base::ValuesOf<TaskVariant>();
  std::set<TaskVariant> seen;
  Variants yesterday;
  for (int32_t day = 0; day < 60; ++day) {
    const Variants today = SelectVariantsForDay(all, 0x1234'5678'9abc, day, yesterday, 3);
    // The id's upper half is folded onto its lower one: 0x1234 lies above the low 32 bits
    // 0x5678'9abc, and both ids come down to 0x5678'8888. Hence they draw the same tasks.
    EXPECT_EQ(today, SelectVariantsForDay(all, 0x1234 ^ 0x5678'9abc, day, yesterday, 3));
    EXPECT_EQ((std::set{GetTaskType(today.at(0)), GetTaskType(today.at(1)), GetTaskType(today.at(2))}).size(), 3u);
    // Reaching the end means that the two days share no variant.
    EXPECT_EQ(std::ranges::find_first_of(today, yesterday), today.end());
    seen.insert(today.begin(), today.end());
    yesterday = today;
  }
  // Sixty days of three tasks are 180 draws, in which each of the 13 variants has to turn up.
  EXPECT_EQ(seen.size(), all.size());
}

TEST(DailyTaskVariants, WhenTooFewAreFreshOthersFillInButNoneTwice) {
  // Only BeatLevels is fresh, so it comes first. Five are asked for but three exist, so three come
  // back rather than repeats.
  const Variants few = SelectVariantsForDay({PlayLevels, BeatLevels, EarnCoins}, 7, 1, {EarnCoins, PlayLevels}, 5);
  EXPECT_EQ(few.at(0), BeatLevels);
  EXPECT_THAT(few, testing::UnorderedElementsAre(PlayLevels, BeatLevels, EarnCoins));
  // Seed 0 draws 0.726 and 0.817: the third of four types, and the last of its three variants stays in its place.
  // Then 0.768 leaves the other two as they are.
  EXPECT_THAT(SelectVariantsForDay(base::ValuesOf<TaskVariant>(), 0, 0, {}, 1), ElementsAre(ClearCardsAllLevels));
}

class DailyTasks : public app::RegularPlayer {
 protected:
  static DailyTasksService& Tasks() { return Services::DailyTasks(); }
  static const DailyTaskCycleData& Cycle() { return Tasks().ActiveCycle().value(); }
  static bool Shows(kit::HomePlace place) { return kit::HomeScreen::Current()->Shows(place); }
  // In the order of the decks, which the expected lists below follow.
  static std::vector<int32_t> Progress() {
    std::vector<int32_t> progress;
    for (const TaskDeckData& deck : Cycle().decks) progress.push_back(deck.cumulativeProgress);
    return progress;
  }

  void BeginWith(const Variants& variants, int32_t level = 59) {
    StartAtHome(level, {.features = {"daily_tasks"}});
    DealDecks(variants);
  }

  // A move may clear nothing, so it plays on until the number of cards changes. A failed
  // ASSERT_TRUE leaves only this helper, not the test that calls it.
  void ClearACard() {
    const size_t before = Rules().Tableau().GetRemainingCards().size();
    while (Rules().Tableau().GetRemainingCards().size() == before) ASSERT_TRUE(PlayAMove());
  }

  // Each pass looks for the wanted popup first, so that it isn't tapped away. A rewards popup in
  // between gets a tap in the middle of the screen, and then a claim button is tapped if there is
  // one. Answering false lets Await look again.
  template <class Popup>
  void ClaimUntil() {
    Await(
        "a " + base::NameOf<Popup>(),
        [] {
          if (SeesPopup<Popup>()) return true;
          if (SeesPopup<rewards::RewardsPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
          TapIfThere("TaskCard/ClaimButton");
          return false;
        },
        90);
  }
};

// A player who completes every level of every deck should land exactly on the last milestone,
// whichever variants were drawn. If that milestone required 30 tokens and a cycle had three tasks,
// the levels of each variant would have to add up to 10.
TEST_F(DailyTasks, EveryShippedVariantPaysExactlyTheLastMilestonesShare) {
  BeginWith({});
  const auto& settings = Settings::DailyTasks();
  for (const bool isEarly : {false, true}) {
    for (const DailyTaskTier tier : base::ValuesOf<DailyTaskTier>()) {
      const auto& last = settings.GetRewardMilestones(tier, isEarly).at(2);
      EXPECT_GT(last.Rewards().size(), 1u) << "The catalog makes a chest of it";
      for (const TaskVariant variant : base::ValuesOf<TaskVariant>()) {
        int32_t tokens = 0;
        // The pointer is dereferenced unchecked, so each variant needs settings in both the
        // regular and the early list.
        for (const auto& level : settings.GetVariantSettings(variant, isEarly)->GetLevels(tier)) {
          tokens += level.tokenReward;
          EXPECT_THAT(TextOfTask(variant, level.targetAmount).Value,
                      testing::HasSubstr(base::TextOf(level.targetAmount)));
        }
        EXPECT_EQ(tokens * settings.tasksPerCycle, last.tokensRequired) << base::TextOf(variant);
      }
    }
  }
  // Having early settings isn't enough to be drawn: this variant is kept out of early cycles.
  EXPECT_THAT(GetAllImplementableVariants(true), testing::Not(testing::Contains(PlayWithPreGameBoosters)));
}

TEST_F(DailyTasks, TheDrawsOfARetriedLevelCountTogetherButItIsNoFirstTry) {
  BeginWith({DrawCardsFromStockpile, WinFirstTry, BeatLevels, PlayLevels});
  PlayTheNextLevel();
  for (int card = 0; card < 4; ++card) Draw();
  TryAgain();
  for (int card = 0; card < 4; ++card) Draw();
  Undo();
  WaitForRest();
  Services::EventBus().Publish(session::CheatWinGameEvent{});
  CollectTheRewards();
  // Four draws, four more after the retry and one undone make 7. The win came on a second try, so
  // it counts as one win but no first try, and the retry makes two plays.
  EXPECT_THAT(Progress(), ElementsAre(7, 0, 1, 2));
}

TEST_F(DailyTasks, TheDrawThatAnUndoneHoldTakesBackNeverCounted) {
  BeginWith({DrawCardsFromStockpile});
  JumpIntoLevel(62);
  for (int hold = 0; hold < 3; ++hold) {
    // The stockpile must shrink with the hold, or the undo would have no draw to take back.
    const int cards = Rules().StockPile().Count();
    Hold();
    ASSERT_LT(Rules().StockPile().Count(), cards);
    Undo();
    WaitForRest();
  }
  for (int card = 0; card < 4; ++card) Draw();
  GiveUp();
  // Only the four plain draws count, although the level was given up. Had the three holds counted,
  // it would be 7.
  EXPECT_THAT(Progress(), ElementsAre(4));
}

TEST_F(DailyTasks, AnUndoneCardCountsNothingAndColoursCountOnlyInAWin) {
  BeginWith({ClearCardsAllLevels, ClearRedCards, ClearBlackCards, PlayWithBetUp, WinFirstTry, CardsRemaining});
  JumpIntoLevel(31, {.multiplier = 2});
  for (int card = 0; card < 6; ++card) ClearACard();
  Undo();
  GiveUp();
  // Six cards less the undone one are 5, doubled by the stake to 10. The level wasn't won, so
  // neither colour counts, but playing with the stake does.
  EXPECT_THAT(Progress(), ElementsAre(10, 0, 0, 1, 0, 0));

  JumpIntoLevel(31);
  const auto cards = static_cast<int32_t>(Rules().Tableau().GetRemainingCards().size());
  PlayToTheWin();
  CollectTheRewards();
  // This level has no raised stake, so its cards count once, and the red and black ones together
  // make up all of them. The stake's own task stays at 1.
  EXPECT_THAT(Progress(), ElementsAre(10 + cards, testing::Gt(0), cards - Progress()[1], 1, 1,
                                      kit::HomeScreen::Current()->Data()->CardsLeftInStockpile));
}

TEST_F(DailyTasks, BoughtBoostersCountWhenTheLevelStartsAndARefundEarnsNothing) {
  BeginWith({SpendCoins, EarnCoins, PlayWithPreGameBoosters}, 72);
  const int64_t coins = Coins();
  OpenThePlayPopup();
  Tap("ColorBombBooster/Plate");
  Await("the booster to be paid", [&] { return Coins() < coins; });
  WaitForPopup<rewards::PlayPopupController>()->SetTier(Services::Betup().Betup());
  // The refund restores the full sum, which lets the later lines measure spending from the same
  // starting value.
  EXPECT_EQ(Coins(), coins) << "Another stake refunds it";
  Tap("UfoBooster/Plate");
  Await("the booster to be paid", [&] { return Coins() < coins; });
  // A booster that is paid but not yet taken into a level counts for nothing.
  EXPECT_THAT(Progress(), ElementsAre(0, 0, 0));
  PayTheEntry();
  // The booster and the entry fee count together once the level starts. The refund shows up
  // neither as spent nor as earned.
  EXPECT_THAT(Progress(), ElementsAre(coins - Coins(), 0, 1));
  // The configured target of 3 is counted in entry fees. At this level's fee of 375 that makes
  // 1125 coins.
  EXPECT_EQ(Cycle().TargetOf(Cycle().decks[0]), 3 * 375) << "Three entry fees";
}

TEST_F(DailyTasks, ABoughtBoosterCountsWithTheLevelThatItIsTakenInto) {
  BeginWith({SpendCoins}, 72);
  const int64_t coins = Coins();
  OpenThePlayPopup();
  Tap("UfoBooster/Plate");
  Await("the booster to be paid", [&] { return Coins() < coins; });
  const int64_t price = coins - Coins();
  Run(0.5f);
  // The second tap puts the bought booster down again, so the first level is entered without it
  // and counts its fee alone.
  Tap("UfoBooster/Plate");
  PayTheEntry();
  const int64_t fee = coins - price - Coins();
  EXPECT_THAT(Progress(), ElementsAre(fee));
  GiveUp();
  OpenThePlayPopup();
  Tap("UfoBooster/Plate");
  PayTheEntry();
  // Two entries and one price: the booster was paid before the first level but counts with the
  // second, into which it is taken.
  EXPECT_THAT(Progress(), ElementsAre(2 * fee + price));
}

TEST_F(DailyTasks, ClaimsLeadThroughTheMilestonesToGoldAndOnToTheCelebration) {
  BeginWith({PlayLevels, BeatLevels, PlayWithBetUp});
  const int64_t undos = Owned(ItemType::Undo);
  Tasks().TrackProgress(PlayLevels, 12);
  WaitToSee("Play 2 levels");
  Tasks().TrackProgress(BeatLevels, 6);
  Tasks().TrackProgress(PlayWithBetUp, 4);
  Tap("DailyTasksWidget/Dish");
  ClaimUntil<DailyTasksTransitionPopup>();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 3);
  EXPECT_TRUE(Tasks().IsGoldTierUnlocked());
  EXPECT_THAT(Progress(), ElementsAre(12, 6, 4));
  // The tokens start again from zero, while the progress carried over already reaches a gold level
  // in one of the decks.
  EXPECT_EQ(std::pair(Cycle().tokensCollected, Tasks().UnclaimedTaskCount()), std::pair(0, 1));

  Tap("DailyTasksTransitionPopup/DoneButton");
  // Added to the carried progress, this is enough to finish the gold levels of all three decks.
  for (const TaskDeckData& deck : Cycle().decks) Tasks().TrackProgress(deck.variant, 20);
  ClaimUntil<kit::CelebrationPopup>();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 4);
  const auto claims = app::TrackedGenericEvents("daily_tasks", "task_claimed");
  // Three decks with three levels in each of two tiers make 18 claims.
  ASSERT_EQ(claims.size(), 18u);
  // Nine basic claims come first, so index 9 is the first one in gold. Its stage goes on from the
  // basic tier's three levels and is 4, not 1.
  EXPECT_THAT(std::vector(claims[9].begin() + 2, claims[9].begin() + 7),
              ElementsAre("59", "1", "gold", "4", "play_levels"));
  app::ExpectTheServersCopyToBeWhole<DailyTasksUserData>();
}

TEST_F(DailyTasks, TheLastClaimIsPaidOnceAndGoldComesWhereverTheGameIsKilled) {
  BeginWith({PlayLevels, BeatLevels, PlayWithBetUp});
  for (const TaskDeckData& deck : Cycle().decks) Tasks().TrackProgress(deck.variant, 8);
  // Eight of the nine basic levels are claimed here, which leaves the one claim that completes the
  // tier for the part that is killed.
  for (const size_t deck : {0u, 0u, 0u, 1u, 1u, 1u, 2u, 2u}) Tasks().ClaimTask(deck);
  const int64_t undos = Owned(ItemType::Undo);
  // Runs again after each kill, so it has to do nothing when gold was already reached.
  const auto goGolden = [&] {
    if (Tasks().IsGoldTierUnlocked()) return;
    Tap("DailyTasksWidget/Dish");
    ClaimUntil<DailyTasksTransitionPopup>();
  };
  KillAtEveryWrite(goGolden, [&] {
    goGolden();
    // One undo more, whether the kill came before or after the payment: none is lost and none is
    // doubled.
    EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
  });
}

TEST_F(DailyTasks, WhatADayHasReachedIsPaidOnceAfterMidnight) {
  BeginWith({PlayLevels, BeatLevels, PlayWithBetUp});
  // Less than a day counts as a whole one, so the cycle must still last until midnight.
  Settings::DailyTasks().cycleDurationHours = 2;
  Tasks().TrackProgress(PlayLevels, 8);
  Tasks().TrackProgress(BeatLevels, 6);
  // All of the first deck is claimed, but nothing of the second. Its levels have to be counted
  // when the day ends.
  for (int claim = 0; claim < 3; ++claim) Tasks().ClaimTask(0);
  const int64_t coins = Coins();
  const int64_t undos = Owned(ItemType::Undo);
  PassTime(TimeSpan::FromHours(11));
  WaitUntilHomeIsFree();
  // Eleven hours later it is still the same day, and nothing has been paid ahead of its end.
  EXPECT_EQ(std::pair(Tasks().DayIndex(), Owned(ItemType::Undo)), std::pair(0, undos));
  KillAtEveryWrite(
      [&] {
        PassTime(TimeSpan::FromHours(1));
        WaitToSee("Your tokens have earned a treat!");
        WaitUntilHomeIsFree();
      },
      [&] {
        WaitUntilHomeIsFree();
        EXPECT_EQ(Tasks().DayIndex(), 1);
        // The two are counted from before the midnight and checked after each kill, so a second
        // payment would show.
        EXPECT_EQ(Owned(ItemType::Undo), undos + 2);
        EXPECT_EQ(Coins(), coins) << "The first milestone was paid on its day";
      });
}

TEST_F(DailyTasks, OutliveAWrongDateAndPayNothingTwice) {
  BeginWith({PlayLevels, BeatLevels, PlayWithBetUp});
  Tasks().TrackProgress(PlayLevels, 8);
  Tasks().TrackProgress(BeatLevels, 6);
  const int64_t undos = Owned(ItemType::Undo);
  // An earlier date puts the cycle aside unpaid, and a later one ends it and pays two undos. Back
  // on the right date it goes on with its old index and progress. The undos aren't counted afresh
  // for each date: after 1, 3 and 14 days there are still two in all, because the milestones were
  // marked the first time.
  for (const int days : {-1, -3, -14, 1, 3, 14}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    EXPECT_EQ(Tasks().DayIndex(), 0);
    EXPECT_THAT(Progress(), ElementsAre(8, 6, 0));
    EXPECT_EQ(Owned(ItemType::Undo), undos + (days > 0 ? 2 : 0)) << "Only an end pays";
  }
}

TEST_F(DailyTasks, AWinAfterMidnightCountsForTheNewDay) {
  BeginWith({BeatLevels});
  JumpIntoLevel(31);
  PassTime(TimeSpan::FromHours(12));
  Await("the new day", [] { return Tasks().DayIndex() == 1; });
  // The new day has drawn its own variants, so the deck is dealt again before the win that should
  // count in it.
  DealDecks({BeatLevels});
  PlayToTheWin();
  CollectTheRewards();
  EXPECT_THAT(Progress(), ElementsAre(1));
}

TEST_F(DailyTasks, TheEveningsReminderIsOnlyForTasksThatAreBegun) {
  BeginWith({PlayLevels, BeatLevels, PlayWithBetUp});
  const app::Reminders::value_type morning{"Events.DailyTasksStarting", base::DateTime::Of(2025, 6, 5, 9)};
  app::ExpectReminders(device::ReminderOrder::DailyTasks, {morning});
  Tasks().TrackProgress(PlayLevels, 1);
  // Progress in one task is enough for the evening's reminder to join the morning's.
  app::ExpectReminders(device::ReminderOrder::DailyTasks,
                       {morning, {"Events.DailyTasksEnding", base::DateTime::Of(2025, 6, 4, 19)}});
  // This leads past seven in the evening, after which only the next morning's reminder is left.
  PassTime(TimeSpan::FromHours(8));
  app::ExpectReminders(device::ReminderOrder::DailyTasks, {morning});
}

TEST_F(DailyTasks, FromTheStartAfterTheServersLevelTheyStandInPlaceOfTheQuestsAlsoOffline) {
  StartAtHome(54, {.features = {"daily_tasks", "quests"}, .lessons = {"DailyTasksTutorial"}});
  WinTheNextLevel();
  // Reaching the level changes nothing in the running game. The tasks take the quests' place from
  // the next launch.
  EXPECT_TRUE(Shows(kit::HomePlace::Quests));
  EXPECT_FALSE(Shows(kit::HomePlace::DailyTasks));

  Quit();
  Launch();
  WaitToSee("three fresh tasks");
  FollowAHint();
  Tap("DailyTasksInfoPopup/DoneButton");
  WaitForPopup<DailyTasksPopup>();
  WaitUntilHomeIsFree();
  Quit();
  Launch({"-simulateOffline"});
  WaitUntilHomeIsFree();
  EXPECT_FALSE(Shows(kit::HomePlace::Quests));
  EXPECT_TRUE(Shows(kit::HomePlace::DailyTasks));
  // The launches have dealt one cycle between them, and it survives the offline start with its
  // three decks.
  EXPECT_EQ(std::pair(Tasks().DayIndex(), Cycle().decks.size()), std::pair(0, size_t{3}));
}

// Without the regular player's breaks, which last hours: they would lose every hunt.
class LongDailyLife : public DailyTasks {
 protected:
  static bool Has(std::string_view event, std::string_view trigger) {
    return !app::TrackedGenericEvents(event, trigger).empty();
  }

  void WinALevel() {
    if (!IsInLevel()) PlayTheNextLevel();
    PlayToTheWin();
    Tap("CollectButton");
    WaitUntilHomeIsFree();
    PassTime(TimeSpan::FromMinutes(1));
  }

  // The game is closed while the day passes, so the new day is met at a launch and not during
  // play.
  void ComeBackTomorrow() {
    Quit();
    PassTime(TimeSpan::FromDays(1));
    Launch();
    WaitUntilHomeIsFree();
  }
};

TEST_F(LongDailyLife, ANewPlayerMeetsTheTrailTheCalendarAQuestTheTrollAndThenTheTasks) {
  // Level 50 is reached on a Wednesday.
  Prepare({.features = {"daily_tasks", "quests", "login_calendar", "troll_hunt", "treat_trail"},
           .lessons = {app::all},
           .date = base::DateTime::Utc(2025, 5, 31, 9)});
  Launch();
  WaitForTheDeal();
  isInAHurry = true;
  // Plays at least to level 55, then on until the hunt is won, but stops at 80 so that a hunt that
  // is never won fails the test instead of running for ever.
  while (LevelOrdinal() < 55 || (!Has("catch_the_troll", "hunt_won") && LevelOrdinal() < 80)) {
    SCOPED_TRACE(LevelOrdinal());
    WinALevel();
    // Comes back the next day at levels 11, 21, 31 and 41. Four returns after the first day make
    // the calendar's streak of 5.
    if (LevelOrdinal() % 10 == 1 && LevelOrdinal() < 50) ComeBackTomorrow();
  }
  EXPECT_EQ(Services::LoginCalendar().StreakCounter(), 5);
  EXPECT_TRUE(Has("treat_trail", "event_start"));
  EXPECT_TRUE(Has("quest_event", "quest_finished"));
  EXPECT_TRUE(Has("catch_the_troll", "hunt_won"));
  EXPECT_TRUE(Shows(kit::HomePlace::Quests));

  // The level was reached long before, but the tasks show only after another launch.
  ComeBackTomorrow();
  EXPECT_TRUE(Shows(kit::HomePlace::DailyTasks));
  EXPECT_FALSE(Shows(kit::HomePlace::Quests));
}

}  // namespace
}  // namespace daily_tasks
