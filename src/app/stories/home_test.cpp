#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/home/home_events.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "engine/canvas/canvas.h"
#include "engine/testing/finger.h"
#include "engine/widgets/image.h"
#include "kit/flows.h"
#include "kit/home/home_screen.h"
#include "kit/home/play_button_controller.h"
#include "levels/progression/level_progression_settings.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "rewards/coins/spending.h"
#include "rewards/play/play_popup_controller.h"
#include "scenes/scene_manager.h"
#include "ui/popups/generic_popups.h"

namespace app {
namespace {

using Home = Story;

void QueuePopup(const std::string& title) {
  Services::GetService<framework::IActionQueue>().Enqueue(
      "DailyLogin", std::make_shared<kit::PopupFlow>(
                        [title] { return ui::ShowGenericInfoPopup(title, "", "OK", /*showCloseButton=*/true); }));
}

TEST_F(Home, TheControlsGiveWayToThePlayPopupAndComeBackWhenItIsClosed) {
  StartAtHome(12);
  WaitToSee("Level 12");
  Tap("Play/PlayButton");
  WaitForPopup<rewards::PlayPopupController>();
  Run(1);
  EXPECT_FALSE(CanTap("SettingsButton"));

  rewards::ShowMissingCoinsPopup(ui::TooltipOrigin::NoTooltip);
  WaitForPopup<rewards::OutOfCoinsPopupController>()->Close(true);
  Run(1);
  EXPECT_FALSE(Sees("Postcard 1"));
  Tap("CloseButton");
  WaitForNoPopup();
  Run(1);
  EXPECT_TRUE(CanTap("SettingsButton"));
  EXPECT_TRUE(CanTap("Play/PlayButton"));
}

TEST_F(Home, TheStreetsLightFollowsTheNextLevel) {
  StartAtHome(28);
  const auto lightBefore = [this](int32_t nextLevel) {
    Services::LevelProgression().SetCurrentLevel(nextLevel - 1);
    scenes::OSceneManager::LoadMetaAsync();
    WaitForHome();
    return engine::SceneObject::FindNamed("Haze")->Get<engine::Image>()->Tint();
  };
  const engine::Color usual = lightBefore(28);
  std::vector<engine::Color> lights{usual};
  for (const int32_t special : {27, 31, 120, Settings::LevelProgression().LevelsCount() + 1}) {
    const engine::Color light = lightBefore(special);
    EXPECT_THAT(lights, testing::Not(testing::Contains(light))) << special;
    lights.push_back(light);
  }
  EXPECT_EQ(lightBefore(29), usual);
}

TEST_F(Home, TheControlsShowWholeHoweverSoonAHandOutEnds) {
  StartAtHome(12);
  const auto home = kit::HomeScreen::Current();
  home->HideElements();
  Run(1);
  home->SetViewMode(kit::ViewMode::GivingRewards);
  Step();
  home->ShowElements();
  Run(1);
  EXPECT_EQ(engine::SceneObject::FindNamed("Controls")->Find("View")->Get<engine::CanvasGroup>()->Alpha(), 1);
}

TEST_F(Home, NothingComesUpBetweenThePressOfPlayAndThePlayPopup) {
  StartAtHome(12);
  QueuePopup("The Cup");
  QueuePopup("An offer");
  WaitToSee("The Cup");
  const base::Subscription closing =
      Services::EventBus().Listen<home::PlayButtonClicking>([] { ui::PopupManager::Instance().CloseAll(); });
  kit::HomeScreen::Current()->PlayButton()->Trigger();
  WaitForPopup<rewards::PlayPopupController>();
  Run(1);
  EXPECT_FALSE(Sees("An offer"));
  Tap("CloseButton");
  WaitToSee("An offer");
}

TEST_F(Home, AClickMeantForPlayPressesNothingOfAPopupThatOpensByItself) {
  StartAtHome(12);
  Run(1);
  QueuePopup("The Cup");
  const auto popup = WaitForPopup<ui::GenericButtonPopup>();
  const auto button = popup->Owner().Find("ActionButton");
  const auto clickAfter = [&](float seconds) {
    Run(seconds);
    engine::Finger::Tap(*button);
  };
  for (const float pause : {0.0f, 0.15f, 0.15f}) clickAfter(pause);
  EXPECT_FALSE(popup->IsClosingInProgress());
  clickAfter(0.2f);
  EXPECT_TRUE(popup->IsClosingInProgress());
  WaitForNoPopup();

  Tap("SettingsButton");
  Run(0.2f);
  EXPECT_TRUE(CanTap("Done")) << "What the player opens can be used at once";
}

TEST_F(Home, ALevelThatCannotBeReadHoldsNothingElseBack) {
  StartAtHome(12);
  Settings::LevelProgression().allLevels[11] = "levels/lost";
  Services::LevelProgression().SetCurrentLevel(11);
  Tap("Play/PlayButton");
  Run(1);
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("levels/lost")));
  ui::PopupManager::Instance().CloseAll();
  QueuePopup("An offer");
  WaitToSee("An offer");
}

TEST_F(Home, TheCoinChestComesWithLevel5PaysOnceAndThenExplainsTheWait) {
  StartAtHome(4);
  Run(1);
  EXPECT_FALSE(CanTap("Chest"));
  Quit();

  StartAtHome(5, {.coins = 100});
  const int64_t reward = Services::PeriodicReward().Reward().Amount();
  ASSERT_GT(reward, 0);
  Tap("Chest");
  Run(4);
  Tap("Chest");
  WaitToSee("The chest is filling up");
  EXPECT_EQ(Coins(), 100 + reward);
}

TEST_F(Home, AfterTheLastLevelThePlayButtonSaysComingSoonAlsoTomorrow) {
  StartInLevel(LastLevel(), {.coins = 100'000'000});
  PlayToTheWin();
  CollectTheRewards();
  Quit();

  Launch();
  WaitForHome();
  WaitToSee("Coming soon");
  Tap("Play/PlayButton");
  Run(1);
  EXPECT_FALSE(SeesPopup<rewards::PlayPopupController>());
}

}  // namespace
}  // namespace app
