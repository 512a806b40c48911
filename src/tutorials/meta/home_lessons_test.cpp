#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/session/level_session.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "scenes/scene_manager.h"
#include "tutorials/foreshadowing/foreshadowing_service.h"
#include "tutorials/testing/hint_log.h"

namespace tutorials {
namespace {

using app::all;
using rules::ItemType;
using testing::ElementsAre;

class HomeLessons : public app::Story {
 protected:
  static bool IsFinished(std::string_view id) { return Services::Tutorials().HasFinishedTutorial(id); }
  static int64_t Gift() { return 3 * Services::LevelProgression().LevelEntryFee().Amount(); }

  void ComeHomeAgain() {
    scenes::OSceneManager::LoadMetaAsync();
    WaitForHome();
  }
  // Without a visit to the home screen in between.
  void WinTheLevel() {
    isInAHurry = true;
    PlayToTheWin();
    CollectTheRewards();
  }
};

TEST_F(HomeLessons, TheGiftBeforeLevel3ComesOnceWhereverTheGameIsKilled) {
  StartAtHome(3, {.lessons = {"Level3FirstTimePayingTheEntryFeeMetaTutorial"}, .coins = 1'000});
  const int64_t withTheGift = 1'000 + Gift();
  const auto stretch = [&] {
    const HintLog log;
    Tap("Play/PlayButton");
    WaitToSee(TextsOf({"Tutorials.Meta.EntryCost01"}).front());
    FollowAHint();
    WaitToSee(TextsOf({"Tutorials.Meta.EntryCost02"}).front());
    EXPECT_EQ(Coins(), withTheGift);
  };
  KillAtEveryWrite(stretch, [&] {
    const int64_t fee = Services::LevelProgression().LevelEntryFee().Amount();
    PlayTheNextLevel();
    EXPECT_EQ(Coins(), withTheGift - fee);
  });
}

TEST_F(HomeLessons, TheChestIsShownAfterLevel4AndOnceMoreLater) {
  StartInLevel(4, {.lessons = {"MetaCoinsTutorial", "MetaContextualTutorial"}});
  const HintLog log;
  WinTheLevel();
  FollowTheLesson();
  EXPECT_FALSE(Services::PeriodicReward().IsReady());

  for (const int32_t level : {13, 14, 15}) {
    Services::LevelProgression().SetCurrentLevel(level - 1);
    Services::PeriodicReward().ResetTimer();
    ComeHomeAgain();
    FollowTheLesson();
    EXPECT_EQ(Services::PeriodicReward().IsReady(), level != 14) << level;
  }
  EXPECT_EQ(log.texts, TextsOf({"Tutorials.Meta.HourlyCoins.Text1", "Tutorials.Meta.HourlyCoins.Text1"}));
}

TEST_F(HomeLessons, TheCoinJarIsEmptiedTwiceAndRecalledOnce) {
  StartAtHome(4, {.lessons = {"MetaCoinsTutorial", "CoinRefillTutorial", "CoinRefillReminderTutorial"}});
  Settings::CoinRefillServiceSettings().featureEnabled = true;
  Services::LevelProgression().SetCurrentLevel(4);
  const HintLog log;
  const int64_t coins = Coins();
  ComeHomeAgain();
  for (const char* key : {"Tutorials.Meta.CoinRefill.Text1", "Tutorials.Meta.CoinRefill.Text3"}) {
    WaitToSee(TextsOf({key}).front());
    Run(4);
    Tap("CoinRefillWidget/Button");
    Run(1);
    EXPECT_FALSE(Sees(TextsOf({key}).front())) << key;
  }
  EXPECT_GE(Coins(), coins + Services::CoinRefillService().CoinsCap());

  for (const int minutes : {19, 2, 30}) {
    PassTime(base::TimeSpan::FromMinutes(minutes));
    ComeHomeAgain();
    EXPECT_EQ(RunningLesson(), minutes == 2 ? "CoinRefillReminderTutorial" : "");
    FollowTheLesson();
  }
  EXPECT_EQ(log.texts, TextsOf({"Tutorials.Meta.CoinRefill.Text1", "Tutorials.Meta.CoinRefill.Text3",
                                "Tutorials.Meta.CoinRefill.Text4"}));
}

TEST_F(HomeLessons, TheMusicTooltipComesBeforeLevel21) {
  StartAtHome(21, {.lessons = {"Level21MetaTutorial"}});
  const size_t textsBefore = TextsOnScreen().size();
  FollowTheLesson();
  Run(0.5f);
  EXPECT_TRUE(IsFinished("Level21MetaTutorial"));
  EXPECT_GT(TextsOnScreen().size(), textsBefore);
}

struct BoosterCase {
  const char* lesson;
  int32_t level;
  ItemType item;
};

class BoosterLessons : public HomeLessons, public testing::WithParamInterface<BoosterCase> {};

TEST_P(BoosterLessons, GiveThreeOnceAndTakeOneIntoTheLevel) {
  const auto [lesson, level, item] = GetParam();
  StartAtHome(level, {.lessons = {lesson}});
  RestartInPlace();
  WaitForHome();
  Services::Tutorials().EnterTutorialState();
  EXPECT_EQ(Owned(item), 3);

  const HintLog log;
  PlayTheNextLevel();
  EXPECT_EQ(log.texts.size(), 1u);
  EXPECT_TRUE(IsFinished(lesson));
  EXPECT_EQ(Owned(item), 2);
  EXPECT_THAT(Rules().LevelData().BoosterOptions.PreGameBoosters, ElementsAre(item));
}

INSTANTIATE_TEST_SUITE_P(, BoosterLessons,
                         testing::Values(BoosterCase{"ColorBombIntroTutorial", 26, ItemType::ColorBombPreGameBooster},
                                         BoosterCase{"UfoIntroTutorial", 45, ItemType::UfoPreGameBooster},
                                         BoosterCase{"Plus2IntroTutorial", 70, ItemType::Plus2PreGameBooster}),
                         [](const auto& test) { return std::string(test.param.lesson); });

class Foreshadowing : public HomeLessons {
 protected:
  Foreshadowing() {
    StartAtHome(5);
    Settings::Get<ForeshadowingSettings>().features = {{"first", 15}, {"second", 40}};
  }

  static std::string Bubble() {
    const auto bubble = engine::SceneObject::FindNamed("Foreshadow(Clone)");
    return bubble ? bubble->FirstBelow<engine::Label>()->Text() : "";
  }

  std::string BubbleBefore(int32_t level, float secondsLater = 11) {
    Run(secondsLater);
    Services::LevelProgression().SetCurrentLevel(level - 1);
    ComeHomeAgain();
    return Bubble();
  }
};

TEST_F(Foreshadowing, CountsDownToEachFeatureAndRestsAfterIt) {
  using testing::HasSubstr;
  using testing::Not;
  EXPECT_EQ(BubbleBefore(9, 0), "");
  EXPECT_EQ(BubbleBefore(10, 0), "Something new is coming in 5 levels!");
  EXPECT_EQ(BubbleBefore(12, 0), "");
  EXPECT_EQ(BubbleBefore(11), "");
  EXPECT_THAT(BubbleBefore(12, 0), testing::AllOf(HasSubstr("3"), Not(HasSubstr("Something new"))));
  EXPECT_THAT(BubbleBefore(14), testing::AllOf(Not(""), Not(HasSubstr("levels"))));
  Run(11);
  for (int32_t level = 15; level <= 19; ++level) EXPECT_EQ(BubbleBefore(level, 0), "") << level;
  EXPECT_EQ(BubbleBefore(20, 0), "");
  EXPECT_EQ(BubbleBefore(35, 0), "Something new is coming in 5 levels!");
}

TEST_F(Foreshadowing, ComesWithThePlayPopupTooAndGoesAtATap) {
  BubbleBefore(12, 0);
  Run(4);
  EXPECT_NE(Bubble(), "");
  Run(7);
  EXPECT_EQ(Bubble(), "");
  OpenThePlayPopup();
  Tap("Foreshadow/Bubble");
  Run(0.35f);
  EXPECT_EQ(Bubble(), "");
  EXPECT_TRUE(CanTap("StartButton"));
}

TEST_F(Foreshadowing, MakesWayForAnyOtherPopup) {
  BubbleBefore(10, 0);
  WaitToSee("Something new");
  Tap("SettingsButton");
  Run(0.5f);
  EXPECT_FALSE(Sees("Something new"));
  EXPECT_TRUE(engine::SceneObject::FindNamed("Foreshadow(Clone)")) << "Its time isn't up yet";
}

// Only the regular player knows the popups that features open by themselves.
class LongRoad : public app::RegularPlayer {
 protected:
  // What the home screen has queued may still come between the player and the button.
  void EnterTheNextLevel() {
    GetOnUntil("for the next level", [] {
      if (!SeesAHint() && !TapIfThere("StartButton")) TapIfThere("Play/PlayButton");
      return IsLeavingHome();
    });
    WaitForTheDeal();
  }
};

TEST_F(LongRoad, ANewPlayerWhoFollowsTheHintsReachesLevel30WithEachGiftOnce) {
  Prepare({.features = {all}, .lessons = {all}});
  Launch();
  WaitForTheDeal();
  const HintLog log;
  isInAHurry = true;
  while (LevelOrdinal() < 30) {
    SCOPED_TRACE(LevelOrdinal());
    PlayToTheWin();
    Tap("CollectButton");
    WaitUntilHomeIsFree();
    if (!IsInLevel()) EnterTheNextLevel();
  }
  while (FollowAHint()) Step(2);
  for (const std::string& once : TextsOf({"Tutorials.Meta.EntryCost01", "Tutorials.Gameplay.FishForStreak",
                                          "Tutorials.Gameplay.HoldSlotClearUndo", "Tutorials.Gameplay.ColorBomb",
                                          "Tutorials.Gameplay.LollipopHammer4"})) {
    EXPECT_EQ(std::ranges::count(log.texts, once), 1) << once;
  }
}

}  // namespace
}  // namespace tutorials
