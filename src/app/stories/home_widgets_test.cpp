#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/economy/reward_type.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "hud/menu/settings_button.h"
#include "kit/home/home_feature.h"
#include "rewards/play/play_popup_controller.h"
#include "ui/bursts/effect_manager.h"

namespace app {
namespace {

using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using kit::HomePlace;
using kit::HomeScreen;
using testing::ElementsAre;

Rect BoxOf(const Ref<SceneObject>& node) {
  return engine::UiTransform::Of(*node).ScreenBox();
}

// A dish with its tag and its badge on, under a name of its own.
Ref<SceneObject> AddDish(HomePlace place, const std::string& name = "Dish") {
  const Ref<SceneObject> dish = HomeScreen::Current()->AddWidget(place, "kit/dish");
  dish->SetName(name);
  dish->Find("Tag")->SetActive(true);
  return dish;
}

void SwitchChildren(const Ref<SceneObject>& widget, bool isOn) {
  for (const Ref<SceneObject>& child : widget->Children()) child->SetActive(isOn);
}

using HomeWidgets = Story;

TEST_F(HomeWidgets, HoweverManyThereAreNoneOverlapsAndEachTakesItsTapsInEveryShape) {
  StartAtHome(75);
  std::vector<Ref<SceneObject>> dishes;
  for (const size_t count : {3, 22, 32}) {
    while (dishes.size() < count) {
      const HomePlace place = dishes.size() % 2 ? HomePlace::OtherOffer : HomePlace::OtherRight;
      dishes.push_back(AddDish(place, "Dish" + std::to_string(dishes.size())));
    }
    for (const glm::ivec2 window : {glm::ivec2(1200, 900), {1600, 900}, {2100, 900}}) {
      SCOPED_TRACE(testing::Message() << count << " buttons, " << window.x << " wide");
      engine::Screen::SetSize(window.x, window.y);
      Run(0.5f);
      const float unit = std::min(window.x / 2436.f, window.y / 1125.f);
      const engine::Vec2 postcardCentre = engine::Vec2(window) / 2.f + engine::Vec2(0, 70) * unit;
      const engine::Vec2 half = engine::Vec2(495, 365) * unit;
      std::vector<Rect> taken{Rect::Between(postcardCentre - half, postcardCentre + half)};
      for (const char* fixed : {"Header", "SettingsButton", "FooterLeft", "FooterRight", "Play"}) {
        taken.push_back(BoxOf(SceneObject::FindNamed(fixed)));
      }
      for (const Ref<SceneObject>& dish : dishes) {
        EXPECT_TRUE(CanTap(dish->Name())) << dish->Name();
        const Rect tag = BoxOf(dish->Find("Tag"));
        EXPECT_EQ(engine::UiEvents::PressTargetAt({tag.Center().x, tag.y + tag.height / 5}), dish) << dish->Name();
        for (const Rect& other : taken) EXPECT_FALSE(BoxOf(dish).Overlaps(other)) << dish->Name();
        taken.push_back(BoxOf(dish));
      }
    }
  }
}

TEST_F(HomeWidgets, AButtonTakesItsPlaceInTheOrderAndTheOthersCloseUpWhenItHidesOrGoes) {
  StartAtHome(75);
  const Ref<SceneObject> dice = AddDish(HomePlace::DiceRoll);
  Run(0.5f);
  const Rect first = BoxOf(dice);
  const Ref<SceneObject> season = AddDish(HomePlace::SeasonPass);
  Run(0.5f);
  EXPECT_EQ(BoxOf(season), first);
  EXPECT_LT(BoxOf(dice).Max().y, first.y);

  int presses = 0;
  const base::Subscription counting = season->Get<engine::Button>()->Clicked.Subscribe([&] { ++presses; });
  EXPECT_TRUE(HomeScreen::Current()->Press(HomePlace::SeasonPass));
  SwitchChildren(season, false);
  Run(0.5f);
  EXPECT_EQ(BoxOf(dice), first);
  EXPECT_TRUE(season->IsActiveInTree());
  EXPECT_FALSE(HomeScreen::Current()->Press(HomePlace::SeasonPass));
  EXPECT_EQ(presses, 1);

  SwitchChildren(season, true);
  Run(0.5f);
  season->Destroy();
  Run(0.5f);
  EXPECT_EQ(BoxOf(dice), first);
}

TEST_F(HomeWidgets, TheLeaderboardStandsAndOffersAreOnTheRightOnlyBelowLevel20) {
  const kit::HomeWidget leaderboard(HomePlace::Leaderboard, "kit/dish");
  const kit::HomeWidget offer(HomePlace::ConversionOffer, "kit/dish");
  for (const int32_t level : {19, 20}) {
    StartAtHome(level);
    const Ref<HomeScreen> home = HomeScreen::Current();
    const float middle = BoxOf(SceneObject::FindNamed("Play")).Center().x;
    EXPECT_EQ(home->Shows(HomePlace::Leaderboard), level == 19);
    EXPECT_EQ(BoxOf(home->WidgetAt(HomePlace::ConversionOffer)).x > middle, level == 19);
    Quit();
  }
}

TEST_F(HomeWidgets, ARewardFliesToTheWidgetThatTakesIt) {
  StartAtHome(12);
  const Ref<SceneObject> chest = HomeScreen::Current()->WidgetAt(HomePlace::CoinChest);
  const rules::ItemType booster = economy::ToItemType(economy::RewardType::CoinRewardTLB2);
  EXPECT_EQ(ui::EffectManager::CollectionPoint()->GetCollectionPoint(booster), chest->Place().Position());
}

TEST_F(HomeWidgets, AFeatureMayMarkThePlayButtonAndHaveAButtonInTheSettings) {
  const kit::HomeWidget marker(HomePlace::PlayButtonMarker, "kit/badge");
  const hud::SettingsButton invite("kit/buy_button");
  StartAtHome(12);
  EXPECT_EQ(SceneObject::FindNamed("Markers")->Children().size(), 1u);
  Tap("SettingsButton");
  Run(1);
  const Ref<SceneObject> button = SceneObject::FindNamed("FeatureButtons")->Children().at(0);
  button->SetName("Invite");
  EXPECT_TRUE(CanTap("Invite"));
  EXPECT_TRUE(CanTap("Done"));
}

class Witness final : public kit::HomeFeature {
 public:
  void OnHomeCreated(Home) override { steps.emplace_back("created"); }
  base::Routine BeforeWinRewards(Home) override { return Note("before rewards"); }
  base::Routine AfterWinRewards(Home) override { return Note("after rewards"); }
  base::Routine OnArrivalWithoutWin(Home) override { return Note("no win"); }
  void OnHomeShown(Home) override { steps.emplace_back("shown"); }
  base::Routine BeforePlayPopup(Home) override {
    co_yield base::Until([this] { return letsPlay; });
    throw base::InvalidOperationError("A broken offer");
  }

  std::vector<std::string> steps;
  bool letsPlay = false;

 private:
  base::Routine Note(std::string step) {
    steps.push_back(std::move(step));
    co_return;
  }
};

TEST_F(HomeWidgets, AFeatureHasItsStepsOfAVisitAndOneThatFailsStopsNobody) {
  Witness witness;
  StartAtHome(12);
  EXPECT_THAT(std::exchange(witness.steps, {}), ElementsAre("created", "no win", "shown"));

  JumpIntoLevel(12);
  PlayToTheWin();
  CollectTheRewards();
  EXPECT_THAT(witness.steps, ElementsAre("created", "before rewards", "after rewards", "shown"));

  Tap("Play/PlayButton");
  Run(1);
  EXPECT_FALSE(SeesPopup<rewards::PlayPopupController>());
  witness.letsPlay = true;
  WaitForPopup<rewards::PlayPopupController>();
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("A broken offer")));
}

}  // namespace
}  // namespace app
