#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "base/numbers.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "features/achievements/local_platform.h"
#include "features/stake/betup_play_widget.h"
#include "features/stake/betup_service.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/hand_out/reward_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "tutorials/testing/hint_log.h"

namespace stake {
namespace {

using rules::ItemType;

constexpr int32_t easyLevel = 33;
constexpr int32_t hardLevel = 39;
constexpr int32_t bonusLevel = 41;

class Stake : public app::RegularPlayer {
 protected:
  static int32_t Chosen() { return Services::Betup().Tier().multiplier; }
  static int64_t Fee() { return Services::CurrentLevelProgression().LevelEntryFee().Amount(); }
  static void Choose(int32_t multiplier) {
    while (Chosen() != multiplier) Tap("BetupButton");
  }

  void OpenAt(int32_t level, app::Beginning beginning = {}) {
    beginning.features.push_back("stake");
    StartAtHome(level, beginning);
    OpenThePlayPopup();
  }
};

TEST_F(Stake, StepsThroughItsTiersAndOutlastsAStart) {
  OpenAt(easyLevel);
  for (const int32_t multiplier : {2, 4, 8, 1, 2}) {
    Tap("BetupButton");
    EXPECT_TRUE(Sees("Rewards x" + std::to_string(multiplier)));
  }
  Kill();
  Launch();
  EXPECT_EQ(Chosen(), 2);

  Settings::Betup().tiers.resize(1);
  EXPECT_EQ(Chosen(), 1);
}

TEST_F(Stake, FourTimesTheFeeWinsFourTimesTheCoins) {
  OpenAt(easyLevel, {.features = {"achievements"}});
  const int64_t before = Coins();
  Choose(4);
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_EQ(before - Coins(), 4 * Fee());
  EXPECT_EQ(Services::GetService<achievements::LocalPlatform>().BestOf(kit::Achievement::HighStakes), 100);

  PlayToTheWin();
  const auto popup = WaitForPopup<rewards::LevelWinPopupController>();
  Await("the stamp", [&] { return popup->Owner().Find("Seal") != nullptr; });
  const rewards::RewardEntry coins = popup->Rewards().At(economy::RewardType::Coins);
  const auto shows = [&](int32_t amount) {
    return coins.controller->RewardAmountLabel()->Text() ==
           ui::Format(ItemType::Coins, amount, ui::ItemFormat::ThousandsK);
  };
  Run(0.5f);
  EXPECT_TRUE(shows(base::RoundToInt(coins.amount / 4.0f)));
  Run(1.7f);
  EXPECT_TRUE(shows(coins.amount));
  CollectTheRewards();
  ExpectTheBooksToBeRight();
}

TEST_F(Stake, ATicketPaysOneOfTheFees) {
  OpenAt(easyLevel, {.items = {{ItemType::FreeEntry, 1}}});
  const int64_t before = Coins();
  Choose(4);
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_EQ(before - Coins(), 3 * Fee());
  EXPECT_EQ(Owned(ItemType::FreeEntry), 0);
}

TEST_F(Stake, ABoosterCostsByTheStakeAndIsRefundedAtAnother) {
  OpenAt(easyLevel);
  Give(ItemType::ColorBombPreGameBooster, 0);
  const int64_t before = Coins();
  const int64_t price = Services::BoosterService().GetCost(ItemType::ColorBombPreGameBooster).Amount();
  for (const auto& [multiplier, prices] : {std::pair{2, 2}, std::pair{8, 6}}) {
    Choose(multiplier);
    Tap("ColorBombBooster/Plate");
    Run(0.5f);
    EXPECT_EQ(before - Coins(), prices * price);
    Tap("BetupButton");
    Run(0.5f);
    EXPECT_EQ(Coins(), before);
    EXPECT_EQ(Owned(ItemType::ColorBombPreGameBooster), 0);
  }
}

TEST_F(Stake, ADoubleTapThatClosesItsRulesStartsNoLevel) {
  OpenAt(easyLevel);
  const int64_t before = Coins();
  Tap("BetupWidgetX8/InfoButton");
  Tap("BetupInfoPopup/DoneButton");
  engine::Finger::Tap(engine::Input::Position());
  Run(2);
  EXPECT_EQ(Coins(), before);
}

TEST_F(Stake, IsNotOfferedTooEarlyNorBeforeALessonOrABonusLevel) {
  for (const int32_t level : {31, 34, bonusLevel}) {
    SCOPED_TRACE(level);
    OpenAt(level);
    EXPECT_FALSE(BetupPlayWidget::Find());
    Services::Betup().Betup();
    Tap("CloseButton");
    PlayTheNextLevel();
    EXPECT_EQ(Rules().LevelData().Multiplier, 1);
    Quit();
  }
}

TEST_F(Stake, TheLessonRaisesItOnceAndLeavesTheChoiceAtOne) {
  StartAtHome(easyLevel, {.features = {"stake"}, .lessons = {betupTutorialId}});
  const tutorials::HintLog log;
  OpenThePlayPopup();
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.Betup.Text1", "Tutorials.Meta.Betup.Text2",
                                           "Tutorials.Meta.Betup.Text3", "Tutorials.Meta.Betup.Text4"}));
  EXPECT_TRUE(Services::Tutorials().HasFinishedTutorial(betupTutorialId));
  EXPECT_EQ(Chosen(), 2);
  Run(1);
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_EQ(Chosen(), 1);
}

TEST_F(Stake, TheClicksThatEndItsLessonOnPlayStartNoLevel) {
  const auto waitFor = [](const char* key) { WaitToSee(tutorials::TextsOf({key}).front()); };
  for (const auto& [clicks, hangs] : {std::pair{1, false}, {2, false}, {2, true}}) {
    SCOPED_TRACE(testing::Message() << clicks << " clicks" << (hangs ? ", and the computer hangs" : ""));
    StartAtHome(easyLevel, {.features = {"stake"}, .lessons = {betupTutorialId}});
    Tap("Play/PlayButton");
    waitFor("Tutorials.Meta.Betup.Text1");
    FollowAHint();
    Tap("BetupInfoPopup/DoneButton");
    for (const char* key : {"Tutorials.Meta.Betup.Text2", "Tutorials.Meta.Betup.Text3"}) {
      waitFor(key);
      FollowAHint();
    }
    waitFor("Tutorials.Meta.Betup.Text4");
    const int64_t before = Coins();
    const engine::Vec2 play = engine::Finger::PointOn(*engine::SceneObject::FindNamed("StartButton"));
    // The text begins to take taps at the end of a frame in which the finger has gone down.
    if (hangs) engine::Input::Feed({engine::RawEvent::Down, play});
    hangs ? engine::Loop::Step(1.5f) : Run(1);
    for (int click = 0; click < clicks; ++click) {
      engine::Finger::Press(play);
      Run(0.1f);
      engine::Finger::Release();
      Run(0.1f);
    }
    Run(1);
    EXPECT_FALSE(SeesAHint());
    EXPECT_EQ(Coins(), before);
    Tap("StartButton");
    WaitForTheDeal();
    EXPECT_EQ(before - Coins(), 2 * Fee());
    Quit();
  }
}

TEST_F(Stake, TheLessonIsSeenInThePopupOfARetryToo) {
  StartInLevel(easyLevel, {.features = {"stake"}, .lessons = {betupTutorialId}});
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  WaitToSee(tutorials::TextsOf({"Tutorials.Meta.Betup.Text1"}).front());
}

TEST_F(Stake, TheLessonNeverComesBeforeAHardLevel) {
  OpenAt(hardLevel, {.lessons = {betupTutorialId}});
  EXPECT_FALSE(BetupPlayWidget::Find());
  Services::Tutorials().MarkTutorialAsFinished(betupTutorialId);
  EXPECT_TRUE(Services::Betup().IsAvailable(*Services::LevelProgression().LevelData()));
}

TEST_F(Stake, TheRegularPlayerGetsThroughTheLessonAndPlaysOn) {
  StartAtHome(easyLevel, {.features = {"stake"}, .lessons = {betupTutorialId}});
  for (int wins = 0; wins < 3; ++wins) WinTheNextLevel();
  EXPECT_TRUE(Services::Tutorials().HasFinishedTutorial(betupTutorialId));
}

}  // namespace
}  // namespace stake
