#include "ui/coin_refill/coin_refill_widget.h"

#include <gmock/gmock.h>

#include "contracts/audio/testing/heard_cues.h"
#include "contracts/economy/testing/test_inventory.h"
#include "contracts/rewards/testing/test_coin_refill.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/testing/finger.h"
#include "engine_support/highlights/overlay_views.h"
#include "ui/coin_refill/coin_refill_view.h"
#include "ui/controls/ads_button.h"
#include "ui/controls/ostrel_button.h"
#include "ui/header/header_controller.h"
#include "ui/popups/generic_popups.h"
#include "ui/testing/ui_world.h"

namespace ui {
namespace {

using namespace engine;
using AdEffect = rewards::CoinRefillAdsButtonActivationBehaviour;

struct ReadyAdsButton : Component, IAdsButton {
  void Initialize() override { isShown = true; }
  void ResetVariables() override { isShown = false; }
  bool Active() const override { return isShown; }
  void SetActive(bool value) override { isShown = value; }
  bool isShown = false;
};
COMPONENT(ReadyAdsButton);

struct CoinRefillWidgetTest : UiTest {
  CoinRefillWidgetTest() { scene->FirstBelow<HeaderController>()->Init(context); }
  bool Shows(std::string_view part) const { return scene->Find(part)->IsActiveInTree(); }
  static bool IsInputBlocked() { return SceneObject::FindFirst<engine_support::InputBlockView>() != nullptr; }

  audio::HeardCues& heard = audio::HeardCues::AddTo(context);
  rules::IInventoryItem& coins = context.Add<economy::IInventoryService, economy::TestInventory>().GetCoins();
  rewards::TestCoinRefill& refill = context.Add<rewards::ICoinRefillService, rewards::TestCoinRefill>();
  Ref<SceneObject> scene = Build(R"(Home +Canvas
  Header : kit/header
  Refill : coin_refill_widget +ReadyAdsButton +CoinRefillWidget adsButtonController=.)");
  Ref<CoinRefillWidget> widget = scene->FirstBelow<CoinRefillWidget>();
};

TEST_F(CoinRefillWidgetTest, CollectsWithABurstAndBlocksInputMeanwhile) {
  EXPECT_TRUE(refill.isStarted);
  EXPECT_EQ(TextOf("CoinCounter"), "250");
  Tap("Button");
  EXPECT_EQ(coins.RealBalance(), 250u);
  EXPECT_EQ(coins.VisualizedBalance(), 0u);
  EXPECT_TRUE(refill.isStarted);
  ASSERT_TRUE(RunUntil([&] { return coins.VisualizedBalance() == 250; }));
  Run(0.9f);
  EXPECT_TRUE(IsInputBlocked());
  Run(0.3f);
  EXPECT_FALSE(IsInputBlocked());
  Tap("Button");
  EXPECT_TRUE(widget->Button()->IsInteractable()) << "there was nothing to collect";
}

TEST_F(CoinRefillWidgetTest, WorksAgainAfterBeingSwitchedOffWhileCollecting) {
  Tap("Button");
  widget->Owner().SetActive(false);
  Run(2);
  EXPECT_FALSE(IsInputBlocked());
  refill.SetFull();
  widget->Owner().SetActive(true);
  EXPECT_TRUE(Shows("CollectLabel"));
  EXPECT_FALSE(Shows("Timer"));
  Run(1.1f);
  const Rect label = UiTransform::Of(*scene->Find("CollectLabel")).ScreenBox();
  Finger::Tap({label.Center().x, label.y + label.height / 4});
  EXPECT_EQ(coins.RealBalance(), 1750u);
}

TEST_F(CoinRefillWidgetTest, OffersAnAdOnlyWithinItsWindowOfTime) {
  rewards::CoinRefillServiceSettings& settings = Settings::CoinRefillServiceSettings();
  settings.minMinutesLeftToActivateAdsButton = 10;
  settings.maxMinutesLeftToActivateAdsButton = 30;
  const std::tuple<AdEffect, int, bool> cases[] = {{AdEffect::DiscountTime, 9, false},
                                                   {AdEffect::DiscountTime, 10, true},
                                                   {AdEffect::SetsFull, 45, false},
                                                   {AdEffect::SetsFull, 0, false},
                                                   {AdEffect::SetsFull, 30, true}};
  for (const auto& [effect, minutes, isOffered] : cases) {
    settings.adsButtonActivationBehaviour = effect;
    refill.remaining = base::TimeSpan::FromMinutes(minutes);
    Step();
    EXPECT_EQ(Shows("AdsIcon"), isOffered) << minutes;
  }
  widget->SetAdsEnabled(false);
  Step();
  EXPECT_FALSE(Shows("AdsIcon"));
  widget->Get<IAdsButton>()->OnAdRewarded.Emit();
  EXPECT_TRUE(Shows("CoinCapNumber"));
}

TEST_F(CoinRefillWidgetTest, IsSilentUnderAPopup) {
  const auto view = scene->FirstBelow<CoinRefillWidgetView>();
  view->TriggerCoinSound();
  ShowGenericLoadingPopup(false);
  Step();
  view->TriggerCoinHitSound();
  EXPECT_THAT(heard.cues, testing::Contains("Play_Coins_Refill_Fly"));
  EXPECT_THAT(heard.cues, testing::Not(testing::Contains("Play_Coins_Refill_Hit")));
}

TEST_F(CoinRefillWidgetTest, IsHiddenWhileTheFeatureIsLocked) {
  refill.isUnlocked = false;
  widget->SetEnabled(false);
  widget->SetEnabled(true);
  EXPECT_FALSE(Shows("Button"));
}

}  // namespace
}  // namespace ui
