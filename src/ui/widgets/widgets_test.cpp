/*
 * Tests of countdowns, effects, fact labels and item icons. Most build a tiny template from a line
 * of text, let time pass with Run, Step or Clock::Advance, and then read what the label or image
 * shows. Mocked services go into the context before the template is built, since the components
 * ask for them when they are enabled or started.
 */
#include "contracts/economy/item_kinds.h"
#include "engine/core/registry.h"
#include "engine/testing/finger.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/testing/assertions.h"
#include "sdk/testing/mocked_device_info_service.h"
#include "sdk/testing/mocked_identity_provider.h"
#include "ui/controls/state_root.h"
#include "ui/countdowns/remaining_time_label.h"
#include "ui/countdowns/time_left_view.h"
#include "ui/countdowns/timer.h"
#include "ui/items/inventory_item_view.h"
#include "ui/items/item_icons.h"
#include "ui/testing/test_texts.h"
#include "ui/widgets/effects.h"

namespace ui {
namespace {

using base::TimeSpan;
using engine::Finger;
using rules::ItemType;

class Widgets : public engine_support::GameTest {
 protected:
  Widgets() { AddTestTexts(context); }

  // Finds a label on the widget's own node, as for the countdowns, or on a node below it, as for
  // the item view.
  static const std::string& WordsOf(const engine::Component& widget) {
    return widget.Owner().FirstBelow<engine::Label>()->Text();
  }
  base::ITimeProvider& time = Services::TimeProvider();
};

TEST_F(Widgets, ACountdownFollowsTheLocalClockAndTellsHowItEnded) {
  // Berlin is two hours ahead of UTC in June, so an end time read as UTC would put the label two
  // hours off.
  const base::ScopedClock berlin(time.UtcNow(), *base::TimeZone::Find("Europe/Berlin"));
  const auto label = Build("Time +Label +RemainingTimeLabel")->Get<RemainingTimeLabel>();
  const auto replaced = label->StartTicking(time, base::DateTime::Of(2025, 6, 5, 16, 0, 1));
  EXPECT_EQ(WordsOf(*label), "1d 3h");
  // A second start on the same label takes over, and the first countdown ends as a failure.
  const auto endless = label->StartTicking(time, TimeSpan::Max());
  EXPECT_TRUE(replaced.IsFailure());

  const auto brief = label->StartTicking(time, TimeSpan::FromSeconds(2));
  Run(1.1f);
  // 2 s less 1.1 s leaves 0.9 s, which is written as 1s and not cut down to 0s.
  EXPECT_EQ(WordsOf(*label), "0m 1s");
  EXPECT_TRUE(brief.IsStillInProgress());
  Run(1);
  EXPECT_EQ(WordsOf(*label), "0m 0s");
  EXPECT_TRUE(brief.IsSuccess());
  // An end that is already reached succeeds at once, without a step.
  EXPECT_TRUE(label->StartTicking(time, time.Now()).IsSuccess());

  // 90 minutes read 02h, and the 60 left after the advance read 01h: a begun hour counts as a
  // whole one.
  const auto hours = label->StartTickingHoursOnly(time, time.Now().AddMinutes(90));
  EXPECT_EQ(WordsOf(*label), "02h");
  base::Clock::Advance(TimeSpan::FromMinutes(30));
  Step(2);
  EXPECT_EQ(WordsOf(*label), "01h");
  // Destroying the label must settle a running countdown, or whoever waits for it would never hear
  // of an end.
  label->Owner().DestroyNow();
  EXPECT_TRUE(hours.IsFailure());
}

TEST_F(Widgets, ATimerWritesWholeSecondsAndReachesZero) {
  const auto timer =
      Build("Time +Label text=old +StateRoot state=Time +Timer root=.\n  state Time\n  state Zero")->Get<Timer>();
  // Half a second holds no whole second to write, so the first step leaves the old text.
  TimeSpan left = TimeSpan::FromSeconds(0.5);
  timer->Countdown([&] { return left; });
  Step();
  EXPECT_EQ(WordsOf(*timer), "old");
  left = TimeSpan::FromSeconds(303);
  Step();
  EXPECT_EQ(WordsOf(*timer), "5m 3s");
  // Neither value has a whole second left, and the second is already below zero; the state must be
  // Zero after both.
  for (const double seconds : {0.5, -1.0}) {
    left = TimeSpan::FromSeconds(seconds);
    Step();
  }
  EXPECT_EQ(timer->Get<StateRoot>()->State(), "Zero");
}

// Its remaining time is whatever the test puts into left. It is registered below so that the
// template can name it.
struct RaceTimeLeft : TimeLeftView {
  TimeSpan RemainingTime() const override { return left; }
  TimeSpan left = TimeSpan::FromHours(26);
};
COMPONENT(RaceTimeLeft);

TEST_F(Widgets, AnEventShowsItsTimeLeftUnlessItIsOverOrOffline) {
  auto& device = context.Add<sdk::IDeviceInfoService, sdk::MockedDeviceInfoService>();
  const auto view = Build(
                        "Tag +RaceTimeLeft usePrefix +NoInternetView noInternetObjects=[Hint]\n"
                        "  Text +Label\n  NoInternet +Image\n  Hint")
                        ->Get<RaceTimeLeft>();
  Step();
  EXPECT_EQ(WordsOf(*view), "Ends in 1d 2h");
  EXPECT_FALSE(view->Owner().Child("Hint")->IsActive());
  view->left = {};
  Run(1);
  EXPECT_EQ(WordsOf(*view), "Finished");
  // left is still zero here, so the word Offline also shows that a lost connection outranks an
  // event that is over.
  device.SetHasInternetAccess(false);
  // NoInternetView reads the service only when it is enabled; afterwards it takes this event to
  // make it show Hint.
  context.Publish(sdk::InternetAccessChanged{false});
  Run(1);
  EXPECT_EQ(WordsOf(*view), "Offline");
  EXPECT_TRUE(view->Owner().Child("Hint")->IsActive());
}

TEST_F(Widgets, TheUserIdAppearsWithTheLogin) {
  auto& identity = context.Add<sdk::IIdentityProvider, sdk::MockedIdentityProvider>();
  // Has to be set before the first step: the label subscribes to the login in OnStarted, and only
  // if the player is not logged in yet.
  identity.isLoggedIn = false;
  const auto label = Build("Id +Label +CoreUserIdMetaLabel")->Get<engine::Label>();
  Step();
  EXPECT_EQ(label->Text(), "?");
  identity.OnLoggedIn(42);
  EXPECT_EQ(label->Text(), "42");
}

TEST_F(Widgets, ATickerThatDoesNotRepeatGlowsOnce) {
  const auto glow = Build("Glow +Image +GlowPulsation +Ticker repeat=false callback=Activate")->Get<engine::Image>();
  Run(1.5f);
  // The default curve peaks 0.5 s after Activate, so a peak at 1.5 s means that the ticker called
  // after about 1 s.
  EXPECT_NEAR(glow->Alpha(), 1, 0.05);
  Run(1);
  // A second call one second after the first would bring another peak at 2.5 s; alpha 0 shows that
  // there was none.
  EXPECT_EQ(glow->Alpha(), 0);
}

TEST_F(Widgets, ASwipeCountsOnceAndOnlyAlongItsAxis) {
  std::vector<float> swipes;
  Build("Area +SwipeDetector swipeAxis=Horizontal")->Get<SwipeDetector>()->Swiped.AddListener([&](engine::Vec3 way) {
    // Adds y so that a vertical share would change the number; along a horizontal axis it must be
    // 0.
    swipes.push_back(way.x + way.y);
  });
  // Moves 10 sideways and 30 up or down. The whole way is over 31, beyond the trigger distance of
  // 20, but only the 10 counts.
  Finger::Drag({100, 100}, {110, 130});
  // Goes 80 to the left in all, yet the one swipe is reported on the way, between 20 and 40.
  Finger::Drag({100, 100}, {20, 140}, 4);
  EXPECT_THAT(swipes, testing::ElementsAre(testing::AllOf(testing::Le(-20), testing::Ge(-40))));
}

TEST_F(Widgets, APulseBeginsOnAWholeSecond) {
  const auto pulse = Build("Dish +SimplePulsation")->Get<SimplePulsation>();
  // A quarter second past a whole one leaves 0.75 s to wait, so after 0.7 s the scale is still 1
  // and the second start changes nothing.
  base::Clock::Advance(TimeSpan::FromSeconds(0.25));
  pulse->StartOrContinuePulsating();
  Run(0.7f);
  pulse->StartOrContinuePulsating();
  EXPECT_EQ(pulse->Place().LocalScale().x, 1);
  // Now 1.27 s have passed, 0.52 of them pulsing. The swell takes 0.5 s, so the dish is stopped
  // near its largest, 1.15, and has to stay there.
  Run(0.57f);
  pulse->StopPulsating();
  Run(0.3f);
  EXPECT_NEAR(pulse->Place().LocalScale().x, 1.15, 0.01);
}

TEST_F(Widgets, EveryItemAndChestHasAnIcon) {
  for (const ItemType type : base::ValuesOf<ItemType>()) {
    // None has no icon; asking for its path must fail with the message checked below.
    if (type == ItemType::None) continue;
    EXPECT_NO_THROW(LoadIconSprite(type)) << base::TextOf(type);
  }
  for (const auto type : base::ValuesOf<economy::ChestType>())
    EXPECT_NO_THROW(LoadIconSprite(type)) << base::TextOf(type);
  EXPECT_FAILS(GetIconPath(ItemType::None), base::Error,
               "[IconPathProviderSettings.[GetItemIconPath]] No AssetPath found for None");

  const auto view = Build("Item +InventoryItemView\n  Icon +Image\n  AmountLabel +Label")->Get<InventoryItemView>();
  view->SetItem({ItemType::Undo, 3});
  EXPECT_EQ(WordsOf(*view), "+3");
  // Compares the loaded assets, so the view must show the very sprite that LoadIconSprite gives
  // for this item.
  EXPECT_EQ(view->Owner().FirstBelow<engine::Image>()->GetSprite(), LoadIconSprite(ItemType::Undo).LoadedAsset());
}

}  // namespace
}  // namespace ui
