/*
 * Plays quests through the running game: levels are won, lost or undone, the clock is moved, the
 * game is killed, and the saved place, coins, events and tracking are compared. Most scenarios
 * start with Begin, which puts a player at home with the feature on, and then feed progress either
 * by real moves or directly through TrackCollection. Waiting until home is free lets the service's
 * own ticks pay and advance milestones, so expectations about the next milestone have to come
 * after that wait.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "board/mat/mat_controller.h"
#include "contracts/features/feature_events.h"
#include "features/quests/quests_popup.h"
#include "features/quests/quests_service.h"
#include "hud/counters/reward_view.h"
#include "hud/counters/value_display.h"
#include "kit/home/home_screen.h"
#include "rewards/popup/rewards_popup.h"
#include "rules/events/card_events.h"
#include "rules/events/reward_events.h"
#include "rules/events/view_events.h"
#include "tutorials/testing/hint_log.h"

namespace quests {
namespace {

using base::TimeSpan;
using rules::ItemType;
using testing::ElementsAre;

class Quests : public app::RegularPlayer {
 protected:
  static QuestsService& Service() { return Services::Quests(); }
  // The pair is the milestone's index, from 0, and the amount collected towards it.
  static std::pair<int32_t, int32_t> Place() {
    return {Service().ActiveCycle().milestoneIndex, Service().ActiveCycle().amountCollected};
  }

  // The first quest asks for 10, 25, 40, 55 and 70 of any card.
  void Begin() { StartAtHome(31, {.features = {"quests"}}); }

  static int64_t OnTheCounter() {
    const auto counters = engine::SceneObject::FindFirst<hud::CoreUIRewardView>();
    return counters->FeatureDisplayContainer().FirstBelow<hud::CoreUIValueDisplay>()->DisplayedAmount();
  }

  // The subscription has to be kept by the caller for as long as events are to be noted. The list
  // is held by reference and must outlive it.
  template <class Event>
  static base::Subscription Announcing(const char* name, std::vector<std::string>& to) {
    return Services::EventBus().Listen<Event>([name, &to] { to.push_back(name); });
  }

  // Not each move collects a card, so it plays on until the count changes and fails if no move is
  // left.
  void PlayUntilACardIsCollected() {
    const int32_t before = Service().CollectedInGameplay;
    while (Service().CollectedInGameplay == before) ASSERT_TRUE(PlayAMove());
    WaitForRest();
  }
};

TEST_F(Quests, AWinFillsTheMilestonePaysItAndCarriesTheRestOver) {
  Begin();
  // Leaves 3 of the first goal of 10 open, so that the win below both fills it and has some left
  // over.
  Service().TrackCollection(7);
  JumpIntoLevel(31);
  while (Rules().Tableau().GetRemainingCards().size() > 1 && PlayAMove()) {
  }
  WaitForRest();
  // Sets the count by hand with one card still to play. That card makes it 8, whatever the earlier
  // moves had collected: 3 fill the milestone and 5 carry over.
  Service().CollectedInGameplay = 7;
  std::vector<std::string> announced;
  const auto completed = Services::EventBus().Listen<QuestMilestoneCompletedEvent>(
      [&](const auto& event) { announced.push_back("completed " + std::to_string(event.MilestoneIndex)); });
  const std::array others{Announcing<rules::UpdateQuestProgressionEvent>("taken in", announced),
                          Announcing<rules::QuestMilestoneStartedEvent>("started", announced),
                          Announcing<rules::QuestRewardsHandedOutEvent>("handed out", announced)};
  PlayToTheWin();
  Tap("CollectButton");
  // Taken after the win's own reward is collected, so the difference below is the milestone's
  // alone.
  const int64_t coins = Coins();

  WaitToSee("Goal reached!");
  // While the popup is up, the reward is already paid but the quest still stands on the full
  // milestone. It moves on after the hand-out.
  EXPECT_EQ(Place(), std::pair(0, 10));
  EXPECT_EQ(Coins() - coins, Service().RewardOf(0).Rewards.at(0).Amount);
  WaitUntilHomeIsFree();
  EXPECT_EQ(Place(), std::pair(1, 5));
  // The second "taken in" is the overflow of 5 entering the new milestone.
  EXPECT_THAT(announced, ElementsAre("taken in", "completed 0", "started", "taken in", "handed out"));
  // Entry 0 is the 7 points given by hand, and entry 1 is the win. The slice covers step, kind,
  // points taken and overflow.
  const auto earned = app::TrackedGenericEvents("quest_event", "quest_points_earned").at(1);
  EXPECT_THAT(std::vector(earned.begin() + 4, earned.begin() + 8), ElementsAre("1", "AnyCard", "3", "5"));
  app::ExpectTheServersCopyToBeWhole<QuestsUserData>();
}

TEST_F(Quests, TheCounterFollowsCardsAndUndosTimesTheStakeAndALostLevelAddsNothing) {
  Begin();
  JumpIntoLevel(31, {.multiplier = 2});
  PlayUntilACardIsCollected();
  PlayUntilACardIsCollected();
  // Two cards at a stake of 2 count 4, while the counter on screen shows the 2 cards. The undo
  // takes back one card, and so 2 points.
  EXPECT_EQ(Service().CollectedInGameplay, 4);
  EXPECT_EQ(OnTheCounter(), 2) << "It has the stake beside it";
  Undo();
  WaitForRest();
  EXPECT_EQ(Service().CollectedInGameplay, 2);
  EXPECT_EQ(OnTheCounter(), 1);
  GiveUp();
  EXPECT_EQ(Place(), std::pair(0, 0));
  JumpIntoLevel(31);
  EXPECT_EQ(Service().CollectedInGameplay, 0);
  JumpIntoLevel(31, {.boosters = {ItemType::UfoPreGameBooster}, .multiplier = 2});
  EXPECT_EQ(OnTheCounter(), 3) << "The saucer came before the first card";
}

TEST_F(Quests, EachKindCountsWhatItAsksFor) {
  Begin();
  using enum CollectionTaskType;
  for (const CollectionTaskType kind : {BlackCards, RedCards, Streaks}) {
    // Changes the kind of the running quest in place; the next level then counts by it.
    Settings::Quests().ftueQuests[0].collectionType = kind;
    JumpIntoLevel(31);
    std::map<CollectionTaskType, int32_t> happened;
    const auto streaks = Services::EventBus().Listen<rules::StreakCompletedEvent>([&] { ++happened[Streaks]; });
    const auto cards = Services::EventBus().Listen<rules::CardClearedEvent>([&](const rules::CardClearedEvent& event) {
      ++happened[rules::As<rules::IRegularCard>(event.Card)->Color() == rules::SuitColor::Red ? RedCards : BlackCards];
    });
    // Stops with cards left on the table so that the level isn't won, and it can be given up
    // without adding to the quest.
    while (Rules().Tableau().GetRemainingCards().size() > 3 && PlayAMove()) {
    }
    WaitForRest();
    // Guards the next check, which would also pass if nothing of this kind had happened and both
    // counts were 0.
    EXPECT_GT(happened[kind], 0);
    EXPECT_EQ(Service().CollectedInGameplay, happened[kind]) << base::TextOf(kind);
    GiveUp();
  }
}

TEST_F(Quests, EachMilestoneIsPaidOnceWhereverTheGameIsKilled) {
  Begin();
  // Exactly the first three goals, paid one after another, which leaves the quest at the start of
  // the fourth.
  Service().TrackCollection(10 + 25 + 40);
  WaitUntilHomeIsFree();
  const int64_t wildcards = Owned(ItemType::WildCard);
  const int64_t extraCards = Owned(ItemType::ExtraCards);
  // More than the last two goals need: 55 + 70 = 125. Both rewards are then due in turn, and the
  // kills fall between and within their hand-outs.
  Service().TrackCollection(500);
  KillAtEveryWrite([&] { WaitUntilHomeIsFree(); },
                   [&] {
                     WaitUntilHomeIsFree();
                     EXPECT_TRUE(Service().IsQuestCompleted());
                     EXPECT_EQ(Owned(ItemType::WildCard), wildcards + 1);
                     EXPECT_EQ(Owned(ItemType::ExtraCards), extraCards + 1);
                   });
}

TEST_F(Quests, AMilestoneThatWasFullWhenItsQuestRanOutIsStillPaid) {
  Begin();
  // Worked out before the kill, since RewardOf afterwards speaks of the next quest.
  const int64_t expected = Coins() + Service().RewardOf(0).Rewards.at(0).Amount;
  Service().TrackCollection(10);
  Kill();
  PassTime(TimeSpan::FromDays(5));
  Launch();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Coins(), expected);
  EXPECT_EQ(Service().QuestOrdinal(), 2);
  EXPECT_EQ(Place(), std::pair(0, 0));
}

TEST_F(Quests, AnOpenPopupGoesOnToTheNextQuestWhichLastsAtLeastADay) {
  Begin();
  Settings::Quests().ftueQuests[1].durationInHours = 2;
  Tap("QuestsWidget/Dish");
  WaitToSee("First Bake");
  PassTime(TimeSpan::FromHours(36 + 5));
  WaitToSee("Cherry Picking");
  Run(1);
  EXPECT_EQ(Service().QuestOrdinal(), 2);
  // The new quest counts from midnight and lasts 24 hours despite its setting of 2. It starts just
  // after 05:00, so a little under 19 hours are left.
  EXPECT_EQ(app::TrackedGenericEvents("quest_event", "quest_start").at(1).at(3), "18.59");

  // Eight cycles reach past the end of the regular list, so the last two ids show that it starts
  // over from its own beginning and not from the ftue quests.
  std::vector<int32_t> ids;
  for (int32_t cycle = 0; cycle < 8; ++cycle) {
    ids.push_back(Settings::Quests().GetQuestSettingsForIndex(cycle)->numericQuestId);
  }
  EXPECT_THAT(ids, ElementsAre(1, 2, 3, 4, 5, 6, 3, 4));
}

TEST_F(Quests, WithoutQuestsInTheSettingsThereIsNoneAndTheGameGoesOn) {
  Begin();
  Tap("QuestsWidget/Dish");
  WaitForPopup<QuestsPopup>();
  // The lists are emptied under an open popup, so it has to cope with its quest vanishing.
  Settings::Quests().ftueQuests.clear();
  Settings::Quests().regularQuests.clear();
  WaitUntilHomeIsFree();
  EXPECT_FALSE(kit::HomeScreen::Current()->Shows(kit::HomePlace::Quests));
  WinTheNextLevel();
  // Exactly one error, although the service looks for a quest again on later ticks.
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("no quest")));
}

TEST_F(Quests, TheyBeginWithTheirLevelAndALesson) {
  // Starts one win short of the level that activates quests.
  StartAtHome(11, {.features = {"quests"}, .lessons = {"QuestsTutorial"}});
  EXPECT_FALSE(Service().HasQuest());
  const tutorials::HintLog log;
  WinTheNextLevel();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.Quests.Text1"}));
  EXPECT_EQ(Place(), std::pair(0, 0));
}

TEST_F(Quests, OutliveAWrongDate) {
  Begin();
  Service().TrackCollection(7);
  PassTime(TimeSpan::FromDays(1));
  // A date in the past puts the quest's start in the future, and one far enough ahead makes it run
  // out. Back on the right date, the first quest has to be there with its 7 points.
  for (const int days : {-1, -3, -14, 1, 3, 14}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    EXPECT_EQ(Service().QuestOrdinal(), 1);
    EXPECT_EQ(Place(), std::pair(0, 7));
  }
  // One wrong date after another.
  PassTime(TimeSpan::FromDays(-7));
  WaitUntilHomeIsFree();
  LookInOnAWrongDate(14);
  PassTime(TimeSpan::FromDays(7));
  WaitUntilHomeIsFree();
  EXPECT_EQ(Place(), std::pair(0, 7));
}

}  // namespace
}  // namespace quests
