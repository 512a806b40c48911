/*
 * Checks the event through a simulated player, from the pin's dash up to whole journeys. Apart
 * from two plain tests, each arrives at home on the same Thursday, and then passports are given,
 * levels played, time passed or the game killed. What is compared are the saved claims, owned
 * items, popups and tracked events, since a prize has to come exactly once however a visit ends.
 * The figures 15 and 18 recur as the passports that fill the standard and the hard journey.
 */
#include <gmock/gmock.h>

#include "app/testing/feature_hooks.h"
#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/economy/inventory_service.h"
#include "engine/canvas/ui_transform.h"
#include "features/achievements/local_platform.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/globe_trotting/journey_path.h"
#include "features/globe_trotting/journey_popup.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/home/home_screen.h"
#include "rewards/popup/claim_and_show.h"
#include "tutorials/testing/hint_log.h"

namespace globe_trotting {
namespace {

using testing::ElementsAre;

const base::DateTime thursday = base::DateTime::Utc(2026, 1, 8, 10);

GlobeTrottingService& Globe() {
  return Services::GlobeTrottingService();
}

std::vector<std::string> StatusesAt(std::string_view trigger) {
  return app::TrackedTexts("GlobeTrottingEvent", trigger, 7);
}

class GlobeTrotting : public app::RegularPlayer {
 public:
  void Arrive(std::vector<std::string> lessons = {}) {
    StartAtHome(60, {.features = {"globe_trotting", "achievements"}, .lessons = std::move(lessons), .date = thursday});
  }
  // Answers each place at which the pin was seen, until it is at rest.
  static std::vector<engine::Vec2> LookAtTheMap() {
    const auto map = GlobeTrottingPopupBase::OpenCurrent();
    std::vector<engine::Vec2> places;
    do {
      Step();
      const engine::Vec2 place = engine::UiTransform::Of(*map->Owner().Find("Pin")).AnchoredPosition();
      // A place is noted only when it differs from the one before, so a resting pin gives one
      // entry, and the first entry shows where it started.
      if (places.empty() || places.back() != place) places.push_back(place);
    } while (!map->IsAtRest());
    Tap("JourneyControls/CloseButton");
    WaitForNoPopup();
    return places;
  }
};

TEST(GlobeTrottingPath, ThePinsDashFollowsTheChestsAndHalvesRoundToEven) {
  const std::vector<int32_t> stretches{5, 10, 15};
  EXPECT_EQ(DashIndexFor(4, stretches, 40), 5);
  EXPECT_EQ(DashIndexFor(5, stretches, 10), 2);
  EXPECT_EQ(DashIndexFor(15, stretches, 40), 23);
  EXPECT_EQ(DashIndexFor(99, stretches, 40), 39);
}

TEST_F(GlobeTrotting, TheLessonLeadsToTheMapAndItsRules) {
  Arrive({"GlobeTrottingTutorial"});
  const tutorials::HintLog log;
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.WinStreak1", "Tutorials.Meta.WinStreak2"}));
}

TEST_F(GlobeTrotting, GivingUpLeadsBackToTheLastMilestone) {
  Arrive();
  Settings::GlobeTrottingSettings().milestones = {5, 10, 15};
  for (const auto& [before, after] : std::vector<std::pair<int32_t, int32_t>>{{3, 0}, {12, 5}, {5, 5}}) {
    PlayTheNextLevel();
    // Adding the difference sets the exact count, whatever the round before has left.
    Globe().AddPassports(before - Globe().Passports());
    GiveUp();
    EXPECT_EQ(Globe().Passports(), after);
    Run(1);
    WaitUntilHomeIsFree();
  }
  // Three rounds but two losses: 5 passports stand right on a milestone, so that round has no
  // streak to lose.
  EXPECT_EQ(StatusesAt("stage_lost").size(), 2u);
}

TEST_F(GlobeTrotting, ThePinHopsOverNewDashesOnly) {
  Arrive();
  Globe().AddPassports(1);
  const std::vector<engine::Vec2> first = LookAtTheMap();
  EXPECT_GT(first.size(), 2u);
  // Without new passports the pin starts where it was last seen and stays there.
  EXPECT_THAT(LookAtTheMap(), ElementsAre(first.back()));
  Globe().AddPassports(1);
  const std::vector<engine::Vec2> further = LookAtTheMap();
  EXPECT_EQ(further.front(), first.back());
  EXPECT_EQ(Globe().PlayerIndexOnPath(), 4);
  // Back to no passports: the pin is put at the start at once, with no hops on the way.
  Globe().AddPassports(-2);
  EXPECT_THAT(LookAtTheMap(), ElementsAre(first.front()));
}

TEST_F(GlobeTrotting, AChestIsPaidOnceWhereverTheGameIsKilled) {
  Arrive();
  const int64_t undos = Owned(rules::ItemType::Undo);
  Globe().AddPassports(3);
  // After each kill the prize and the mark must agree: either both are there or neither is.
  KillAtEveryWrite([] { Globe().ClaimMilestoneRewards({0}); },
                   [=] { EXPECT_EQ(Owned(rules::ItemType::Undo), undos + (Globe().MilestoneClaimed(0) ? 1 : 0)); });
}

TEST_F(GlobeTrotting, AKillAtAGoalsPrizeOnlyPutsOffWhatFollows) {
  Arrive();
  std::vector<bool> news;
  // Launching comes before listening, so what is heard was announced after the kill. The
  // subscription is returned for the caller to hold.
  const auto killAtThePrizeOf = [&](std::vector<int32_t> milestones, int32_t passports) {
    Globe().AddPassports(passports);
    Globe().ClaimMilestoneRewards(milestones);
    Kill();
    Launch();
    return Services::EventBus().Listen<GlobeTrottingCompletedEvent>(
        [&](const GlobeTrottingCompletedEvent& event) { news.push_back(event.IsHardMode); });
  };
  const auto first = killAtThePrizeOf({0, 1, 2}, 15);
  WaitForPopup<GlobeTrottingStartPopupHard>();
  const auto second = killAtThePrizeOf({3, 4, 5}, 18);
  WaitForPopup<kit::CelebrationPopup>();
  WaitUntilHomeIsFree();
  // One more start shows that the news was settled and isn't announced a third time.
  RestartInPlace();
  WaitForHome();
  Run(2);
  EXPECT_TRUE(kit::IsIdleAtHome());
  EXPECT_THAT(news, ElementsAre(false, true));
}

TEST_F(GlobeTrotting, NextWeekTheSecondJourneyIsNotAnnouncedForLastWeeksGoal) {
  Arrive();
  Globe().AddPassports(15);
  Globe().ClaimMilestoneRewards({0, 1, 2});
  Kill();
  // The goal was claimed just before the kill; a week later its news must have lapsed.
  PassTime(base::TimeSpan::FromDays(7));
  Launch();
  Run(2);
  EXPECT_FALSE(Globe().CompletedJourney());
  EXPECT_FALSE(SeesPopup<GlobeTrottingStartPopupHard>());
}

TEST_F(GlobeTrotting, AChestThatWasReachedInTimeComesAfterTheEnd) {
  Arrive();
  const int64_t undos = Owned(rules::ItemType::Undo);
  JumpIntoLevel(60);
  // Given inside a level, so the chest is reached but still unclaimed when the game is killed.
  Globe().AddPassports(3);
  Kill();
  // Four days are enough for the event to end, yet too few for the next one to start.
  PassTime(base::TimeSpan::FromDays(4));
  Launch();
  WaitForPopup<rewards::RewardsPopup>();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Owned(rules::ItemType::Undo), undos + 1);
  EXPECT_FALSE(Globe().EventOngoing());
}

TEST_F(GlobeTrotting, AChestThatAWrongDateHasPaidIsClaimedWhenTheJourneyGoesOn) {
  Arrive();
  const int64_t undos = Owned(rules::ItemType::Undo);
  Globe().AddPassports(4);
  // However many wrong dates are looked in on, the chest is paid once: one undo in all.
  for (const int days : {7, 30}) LookInOnAWrongDate(days);
  EXPECT_TRUE(Globe().IsRunning());
  EXPECT_EQ(Globe().Passports(), 4);
  EXPECT_EQ(Owned(rules::ItemType::Undo), undos + 1);
}

TEST_F(GlobeTrotting, AnUnfinishedJourneyEndsWithItsDaysAndTheNextBeginsAtZero) {
  Arrive();
  Globe().AddPassports(2);
  // A week covers the end of this event and the start of the next, so the record is already a new
  // one.
  PassTime(base::TimeSpan::FromDays(7));
  Run(1);
  EXPECT_THAT(StatusesAt("event_end"), ElementsAre("Timeout"));
  EXPECT_TRUE(Globe().EventOngoing());
  EXPECT_EQ(Globe().Passports(), 0);
}

TEST_F(GlobeTrotting, AJourneyShowsInOtherScreensUntilTheHardOneEndsWithItsAchievement) {
  Arrive();
  const auto achieved = [] {
    return Services::GetService<achievements::LocalPlatform>().BestOf(kit::Achievement::GlobeTrotter);
  };
  app::ExpectReminders(device::ReminderOrder::GlobeTrotting,
                       {{"Events.WinStreakEnding", base::DateTime::Utc(2026, 1, 11)}});
  EXPECT_EQ(app::StakeIconAt(rewards::StakeIconOrder::GlobeTrotting), economy::RewardType::Passport);
  // A stake of 2 doubles the one passport that this level would bring.
  JumpIntoLevel(60, {.multiplier = 2});
  ChooseFromTheMenu("EndGame");
  WaitToSee("Keep playing");
  EXPECT_THAT(app::AmountsAtRisk(), ElementsAre(2));
  TapText("Keep playing");
  WaitForNoPopup();
  GiveUp();

  // The first round fills the standard journey, which must not earn the achievement yet; the
  // second fills the hard one.
  for (const int32_t journey : {15, 18}) {
    EXPECT_EQ(achieved(), 0);
    Globe().AddPassports(journey);
    app::ExpectTheServersCopyToBeWhole<GlobeTrottingUserData>();
    Run(2);
    WaitUntilHomeIsFree();
  }
  EXPECT_EQ(achieved(), 100);
  // With everything claimed the event is over, and the reminder turns to the next start, a week
  // after the 8th.
  app::ExpectReminders(device::ReminderOrder::GlobeTrotting,
                       {{"Events.WinStreakReady", base::DateTime::Utc(2026, 1, 15)}});
  EXPECT_FALSE(app::StakeIconAt(rewards::StakeIconOrder::GlobeTrotting));
}

TEST(GlobeTrottingMilestones, TheHardOnesAreNumberedAfterTheStandardOnes) {
  GlobeTrottingSettings globe;
  globe.milestones = {1, 2, 3};
  globe.hardMilestones = {7, 9};
  EXPECT_EQ(globe.GetPassportThreshold(3), 7);
  EXPECT_THAT(globe.AllButLastMilestoneIndexes(), ElementsAre(0, 1));
  EXPECT_THAT(globe.HardAllButLastMilestoneIndexes(), ElementsAre(3));
}

class LongGlobeTrotting : public GlobeTrotting {};

TEST_F(LongGlobeTrotting, WinsLeadThroughBothJourneys) {
  Arrive();
  std::map<int32_t, int> payments;
  const base::Subscription books = Services::EventBus().Listen<economy::InventoryItemUpdatedEvent>(
      [&](const economy::InventoryItemUpdatedEvent& event) {
        // Coins that come while no map is open, such as those of a win, are left out. The rest are
        // filed under the number of claims, which differs from chest to chest.
        const bool isForAChest = SeesPopup<GlobeTrottingPopupBase>() && event.ItemType == rules::ItemType::Coins;
        if (isForAChest) ++payments[Globe().ClaimedCount()];
      });
  while (Globe().EventOngoing() && LevelOrdinal() < 100) {
    PlayTheNextLevel();
    PlayToTheWin();
    CollectTheRewards();
    Run(2);
    WaitUntilHomeIsFree();
    // No reached milestone may be left unclaimed once home is free.
    ASSERT_EQ(Globe().ClaimedCount(), Globe().Track().ReachedCount(Globe().Passports()));
  }
  EXPECT_EQ(payments.size(), 6u);
  EXPECT_THAT(payments, testing::Each(testing::Pair(testing::_, 1)));
  Run(1);
  EXPECT_THAT(StatusesAt("event_end"), ElementsAre("Complete"));
  PassTime(base::TimeSpan::FromDays(1));
  Run(1);
  EXPECT_FALSE(CanTap("GlobeTrottingButton/Dish"));
  // Together with the day before this makes a full week, so the button is back for a new event.
  PassTime(base::TimeSpan::FromDays(6));
  Tap("GlobeTrottingButton/Dish");
  EXPECT_EQ(Globe().Passports(), 0);
}

}  // namespace
}  // namespace globe_trotting
