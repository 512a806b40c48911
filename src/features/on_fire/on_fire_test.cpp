#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "economy/settings/economy_settings.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "engine_support/resources/required_resource.h"
#include "features/on_fire/on_fire_service.h"
#include "features/on_fire/on_fire_views.h"
#include "features/on_fire/testing/on_fire_mocks.h"
#include "features/stake/betup_service.h"
#include "tutorials/testing/hint_log.h"
#include "tutorials/tutorial_definitions.h"

namespace on_fire {
namespace {

using base::TimeSpan;
using rules::CardType;
using rules::ItemType;
using testing::ElementsAre;

const base::DateTime friday = base::DateTime::Utc(2026, 1, 9, 12);

class OnFire : public app::RegularPlayer {
 protected:
  static OnFireService& Event() { return Services::OnFire(); }
  static OnFireViewState OvenState() {
    return engine::SceneObject::FindFirst<OnFirePrePlayLevelPopupWidget>()->State();
  }
  static void Choose(int32_t multiplier) {
    while (Services::Betup().Tier().multiplier != multiplier) Tap("BetupButton");
  }
  static int64_t InTheStock(CardType type) {
    const rules::StockPile& stock = Rules().StockPile();
    int64_t count = 0;
    for (int index = 0; index < stock.Count(); ++index) count += stock[index]->Type() == type;
    return count;
  }
  static auto Tracked(std::string_view trigger, size_t position) {
    return app::TrackedTexts("on_fire", trigger, position);
  }

  void StartWithAStreak(int32_t level, int32_t stage) {
    StartAtHome(level, {.features = {"on_fire"}, .date = friday, .coins = 5'000'000});
    Event().SetStage(stage);
  }
  void EnterAt(int32_t multiplier) {
    OpenThePlayPopup();
    if (!Event().Paused()) Choose(multiplier);
    Tap("StartButton");
    WaitForTheDeal();
  }
  void WinAt(int32_t multiplier) {
    EnterAt(multiplier);
    PlayToTheWin();
    CollectTheRewards();
  }
};

TEST_F(OnFire, ThreeWinsAtTheTopStakeFillTheBagAndALessonBetweenThemDoesNotCount) {
  StartWithAStreak(72, 0);
  WinAt(8);
  WinAt(8);
  ASSERT_TRUE(Event().Paused());
  WinAt(1);
  EXPECT_EQ(Event().Stage(), 2);
  WinAt(8);
  EXPECT_EQ(Event().Stage(), 3);

  EnterAt(8);
  EXPECT_THAT(Rules().LevelData().BoosterOptions.OnFireBoosters,
              ElementsAre(ItemType::Plus2PreGameBooster, ItemType::WildCard));
  EXPECT_EQ(InTheStock(CardType::WildCard), 1);
  EXPECT_THAT(Tracked("game_end", 6), ElementsAre("1", "2", "0", "1"));

  ChooseFromTheMenu("EndGame");
  WaitToSee("Your winning streak would end here");
  Tap("ContinueButton");
  WaitForHome();
  EXPECT_EQ(Event().Stage(), 0);
  EXPECT_THAT(Tracked("onfire_lost", 7), ElementsAre("loss"));
}

TEST_F(OnFire, ABonusLevelNeitherRaisesNorBreaksTheStreak) {
  StartWithAStreak(82, 2);
  OpenThePlayPopup();
  EXPECT_EQ(OvenState(), OnFireViewState::Paused);
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_THAT(Rules().LevelData().BoosterOptions.OnFireBoosters, ElementsAre());
  PlayToTheWin();
  CollectTheRewards();
  EXPECT_FALSE(Event().Paused());
  EXPECT_EQ(Event().Stage(), 2);
}

TEST_F(OnFire, ALowerStakeShowsTheRiskAndLosesTheStreakAtTheStart) {
  StartWithAStreak(72, 3);
  OpenThePlayPopup();
  Choose(8);
  EXPECT_EQ(OvenState(), OnFireViewState::Active);
  Choose(4);
  EXPECT_EQ(OvenState(), OnFireViewState::AtRisk);
  EXPECT_EQ(Event().Stage(), 3);
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_EQ(Event().Stage(), 0);
  EXPECT_THAT(Rules().LevelData().BoosterOptions.OnFireBoosters, ElementsAre());
  EXPECT_THAT(Tracked("onfire_lost", 7), ElementsAre("bet_tier_reduced"));
}

TEST_F(OnFire, TheOvenShowsAPauseAtAnyStakeAndGoesWhenTheEventLocks) {
  StartWithAStreak(72, 0);
  OnFireServiceMock mock;
  mock.AsUnlocked(true).AsPaused(true).WithStage(2);
  const auto oven = engine_support::Resource<engine::Template>("on_fire/oven")->Instantiate({});
  const auto widget = oven->Get<OnFirePrePlayLevelPopupWidget>();
  widget->Init(mock, mock.Stage());
  widget->TrySetOnFire(8);
  EXPECT_EQ(widget->State(), OnFireViewState::Paused);
  EXPECT_TRUE(oven->Child("Content")->IsActive());
  mock.AsUnlocked(false);
  Run(0.1f);
  EXPECT_FALSE(oven->Child("Content")->IsActive());
  oven->SetActive(false);
}

TEST_F(OnFire, TheOvenBlazesOnlyOverAStreakThatExists) {
  StartWithAStreak(72, 0);
  for (int32_t stage = 0; stage <= 5; ++stage) {
    OnFireServiceMock mock;
    mock.AsUnlocked(true).WithStage(stage);
    const auto oven = engine_support::Resource<engine::Template>("on_fire/oven")->Instantiate({});
    const auto widget = oven->Get<OnFirePrePlayLevelPopupWidget>();
    widget->Init(mock, stage);
    for (const int32_t stake : {1, 2, 4, 8}) {
      SCOPED_TRACE(testing::Message() << "stage " << stage << " at x" << stake);
      widget->TrySetOnFire(stake);
      const bool isHot = oven->Find("Stove")->Get<engine::Image>()->GetSprite()->Name().ends_with("fire-oven");
      EXPECT_EQ(isHot, stage > 0);
      EXPECT_EQ(oven->Find("Flame")->IsActive(), stake == 8);
      EXPECT_EQ(oven->Find("Fire")->Place().LocalScale().x < 0.5f, stage == 0 && stake == 8);
    }
    oven->SetActive(false);
  }
}

TEST_F(OnFire, AtTheLastStageBothUfosFlyAndTheWildcardStays) {
  StartWithAStreak(72, 5);
  Give(ItemType::UfoPreGameBooster, 0);
  OpenThePlayPopup();
  Choose(8);
  Tap("UfoBooster/Plate");
  Run(0.5f);
  Tap("StartButton");
  WaitForTheDeal();
  const rules::BoosterOptions& boosters = Rules().LevelData().BoosterOptions;
  EXPECT_THAT(boosters.PreGameBoosters, ElementsAre(ItemType::UfoPreGameBooster));
  EXPECT_THAT(boosters.OnFireBoosters, testing::Contains(ItemType::UfoPreGameBooster));
  EXPECT_EQ(InTheStock(CardType::UfoCard), 0);
  EXPECT_EQ(InTheStock(CardType::WildCard), 1);
  PlayToTheWin();
  EXPECT_EQ(Event().Stage(), 5);
}

TEST_F(OnFire, QuittingTheGameLosesTheStreakOnlyInALevel) {
  StartWithAStreak(72, 2);
  Quit();
  Launch();
  EXPECT_EQ(Event().Stage(), 2);
  EnterAt(8);
  Quit();
  Launch();
  EXPECT_EQ(Event().Stage(), 0);
}

TEST_F(OnFire, TheStreakEndsWithItsWeekendEvenIfTheGameSleepsUntilTheNext) {
  StartWithAStreak(72, 2);
  PassTime(TimeSpan::FromDays(7));
  EXPECT_TRUE(Event().IsEventAvailable());
  EXPECT_EQ(Event().Stage(), 0);
  PassTime(TimeSpan::FromDays(3));
  EXPECT_FALSE(Event().Unlocked());
  Run(1);
  EXPECT_EQ(Tracked("event_started", 15).size(), 2u);
  EXPECT_EQ(Tracked("event_started", 15), Tracked("event_end", 15));
}

TEST_F(OnFire, TheStreakOutlivesAWrongDate) {
  StartWithAStreak(72, 2);
  for (const double days : {-0.6, -3.0, -7.0, 3.0, 7.0}) {
    for (const double by : {days, -days}) PassTime(TimeSpan::FromDays(by));
    EXPECT_EQ(Event().Stage(), 2) << days;
  }
}

TEST_F(OnFire, TheServerKeepsTheStreakAndThePlayerIsRemindedOfTheWeekends) {
  StartWithAStreak(72, 2);
  app::ExpectTheServersCopyToBeWhole<OnFireUserData>();
  app::ExpectReminders(device::ReminderOrder::OnFire, {{"Events.OnFireEnding", base::DateTime::Utc(2026, 1, 12)}});
  PassTime(TimeSpan::FromDays(3));
  app::ExpectReminders(device::ReminderOrder::OnFire, {{"Events.OnFireReady", base::DateTime::Utc(2026, 1, 16)}});
}

TEST_F(OnFire, TheLessonUnlocksItAndEndsAtTheTopStake) {
  StartAtHome(72, {.features = {"on_fire"}, .lessons = {onFireTutorialId}, .date = friday});
  const tutorials::HintLog log;
  FollowTheLesson();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.OnFireBetup.Text1", "Tutorials.Meta.OnFireBetup.Text2",
                                           "Tutorials.Meta.OnFireBetup.Text3"}));
  EXPECT_EQ(Services::Betup().Tier().multiplier, 8);
  EXPECT_EQ(OvenState(), OnFireViewState::Active);
}

TEST_F(OnFire, TheRegularPlayerGetsThroughTheLessonAndPlaysOn) {
  StartAtHome(72, {.features = {"on_fire"}, .lessons = {onFireTutorialId}, .date = friday});
  for (int wins = 0; wins < 2; ++wins) WinTheNextLevel();
  EXPECT_TRUE(Event().Unlocked());
}

TEST_F(OnFire, StaysLockedForWhoCannotAffordItsLesson) {
  StartAtHome(72, {.features = {"on_fire"}, .lessons = {onFireTutorialId}, .date = friday, .coins = 1'000});
  EXPECT_EQ(tutorials::RunningLesson(), "");
  EXPECT_FALSE(Event().Unlocked());

  // In 32 bits, eight of these fees would be nothing.
  Settings::Economy().gameStartCostSettings = {{.level = 1, .cost = 1 << 29}};
  EXPECT_FALSE(tutorials::TutorialDefinitions::GetTutorialDefinition(onFireTutorialId)->ShouldRun());
}

}  // namespace
}  // namespace on_fire
