#include <gmock/gmock.h>

#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine/widgets/slider.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"
#include "ui/testing/ui_world.h"
#include "ui/toasts/toast_view.h"
#include "ui/tooltips/tool_tip_controller.h"

namespace ui {
namespace {

using engine::Ref;
using engine::SceneObject;
using engine::UiTransform;

class Notices : public UiTest {
 protected:
  Notices() {
    engine::Screen::SetSize(2436, 1125);
    Step(5);
  }

  static TooltipBuilder At(float x, float y) { return TooltipBuilder({x, y, 0}).WithTitle("General.Button.Ok"); }
  static Ref<TooltipView> Shown() { return SceneObject::FindFirst<TooltipView>(); }
  Ref<TooltipView> Show(const TooltipBuilder& builder) {
    context.Publish(builder.Build());
    Run(0.25f);
    return Shown();
  }

  void Toast(ToastNotificationUiData data) { context.Publish(ToastNotificationShowEvent{std::move(data)}); }
  static Ref<ToastNotificationView> Banner() { return SceneObject::FindFirst<ToastNotificationView>(); }
  static bool IsBannerIn() { return UiTransform::Of(*Banner()).ScreenBox().y < 1125; }

  Ref<SceneObject> scene = Build("Scene world\n  Notices : ui/notices");
};

TEST_F(Notices, ATooltipStandsTowardsTheMiddleAndStaysOnTheScreen) {
  const auto beside = Show(At(2000, 600));
  EXPECT_NEAR(UiTransform::Of(*beside).ScreenBox().Max().x, 2000 - 90, 0.1);
  EXPECT_TRUE(beside->Owner().Child("RightArrow")->IsActive());

  const auto below = Show(At(10, 1000).WithOrientation(ToolTipOrientation::Vertical));
  const engine::Rect box = UiTransform::Of(*below).ScreenBox();
  EXPECT_NEAR(box.Max().y, 1000 - 90, 0.1);
  EXPECT_NEAR(box.x, 40, 0.1);
  EXPECT_TRUE(below->Owner().Child("TopArrow")->IsActive() && !beside);
  EXPECT_LT(UiTransform::Of(*below->Owner().Child("TopArrow")).ScreenBox().Max().x, 170) << "It points at the target";
  // Showing is two events, closing one.
  EXPECT_EQ(tracking.events.size(), 5u);
}

TEST_F(Notices, ATooltipTurnsWhereItHidesFewerThings) {
  const auto anchorOf = [this](std::vector<engine::Rect> things) {
    const auto shown = Show(At(2000, 600).KeepInSight(std::move(things)));
    return shown->Owner().Child("RightArrow")->IsActive() ? "beside" : "below";
  };
  const engine::Rect left{1700, 550, 100, 100};
  const engine::Rect under{1950, 400, 100, 100};
  EXPECT_STREQ(anchorOf({left}), "below");
  EXPECT_STREQ(anchorOf({under}), "beside");
  EXPECT_STREQ(anchorOf({left, under}), "beside");
}

TEST_F(Notices, AHastyOrEqualTooltipIsIgnoredAndATapClosesTheOneThatIsShown) {
  const auto rewards = [] { return At(500, 500).AsReward().WithRewards({{economy::RewardType::WildCards, 5}}); };
  context.Publish(rewards().Build());
  const auto first = Shown();
  EXPECT_EQ(Show(At(900, 500)), first);
  EXPECT_EQ(Show(rewards()), first);
  EXPECT_EQ(TextOf("QuantityLabel"), "+5");

  engine::Finger::Tap(engine::Vec2(5, 5));
  EXPECT_FALSE(Shown());
  scene->Destroy();
  Step();
  EXPECT_EQ(engine::Assets::HandleCount(), 0);
}

TEST_F(Notices, APopupSendsAwayTheTooltipThatItCovers) {
  ShowGenericInfoPopup("", "", "OK", true);
  Show(At(500, 500));
  EXPECT_TRUE(Shown());
  ShowGenericInfoPopup("", "", "OK", true);
  Step(2);
  EXPECT_FALSE(Shown());
}

TEST_F(Notices, ATooltipsButtonRunsItsActionToTheEndAndThenClosesIt) {
  bool finished = false;
  Show(At(500, 500).WithButton().WithButtonAction("General.Button.Ok",
                                                  [&] { return base::Until([&] { return finished; }); }));
  Tap("Button");
  Run(0.5f);
  EXPECT_TRUE(Shown());
  finished = true;
  Step(2);
  EXPECT_FALSE(Shown());
}

TEST_F(Notices, ANewToastReplacesTheOldAndLeavesAfterItsTime) {
  Toast({.Title = Localization::Create("old"), .DisplayDuration = 0.1f});
  Toast({.Title = Localization::Create("new"), .DisplayDuration = 1});
  EXPECT_FALSE(IsBannerIn());
  Run(1.25f);
  EXPECT_TRUE(IsBannerIn());
  EXPECT_EQ(TextOf("TitleText"), "new");
  Run(0.5f);
  EXPECT_FALSE(IsBannerIn());
}

TEST_F(Notices, ATasksToastFillsItsBarAndATapSendsItAway) {
  int taps = 0;
  Toast({.OnClickCallback = [&] { ++taps; }, .FeatureString = "DailyTasks"});
  const auto bar = Banner()->Owner().FirstBelow<engine::Slider>();
  EXPECT_FLOAT_EQ(bar->Value(), 0.85f);
  Run(1.2f);
  EXPECT_TRUE(bar->Value() == 1 && !bar->IsEffective() && Banner()->Owner().Child("CheckIcon")->IsActive());

  engine::Finger::Tap(Banner()->Owner());
  Run(0.4f);
  EXPECT_TRUE(taps == 1 && !IsBannerIn());
}

}  // namespace
}  // namespace ui
