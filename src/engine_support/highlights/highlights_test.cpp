/*
 * Plays the highlight steps, the waits they stand in and the screen rectangle helpers through a
 * scene of two buttons. Each button appends its name to one shared string, so a test reads from it
 * which taps got through and in what order. Steps are started as routines, fingers tap, and Run or
 * Step lets the game go on between the checks.
 */
#include "engine/canvas/canvas.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "engine_support/coroutines/coroutine_runner.h"
#include "engine_support/highlights/highlight_steps.h"
#include "engine_support/screen/ui_rects.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/testing/assertions.h"

namespace engine_support {
namespace {

using engine::Finger;
using engine::SceneObject;

class Highlights : public GameTest {
 protected:
  Highlights() {
    for (const char* name : {"Target", "Other"}) {
      // The name is captured as a pointer, which stays valid because it points to a string
      // literal.
      screen->Find(name)->Get<engine::Button>()->Clicked.AddListener([this, name] { clicks += name; });
    }
  }

  // Members are initialised in this order, so the screen must stand before the target that is
  // looked up in it.
  engine::Ref<SceneObject> screen = Build(
      "Screen +Canvas\n"
      "  Target at=-400,100 size=300,300 +Image +Button\n"
      "  Other at=400,0 size=300,300 +Image +Button\n");
  engine::Ref<engine::UiTransform> target = screen->Find("Target")->Get<engine::UiTransform>();
  std::string clicks;
};

TEST_F(Highlights, FollowTheirTargetAndLetOnlyItBeTouched) {
  const auto highlight = std::make_shared<HighlightUiRect>(target, 1.2f);
  engine::StartRoutine(WaitForAny(highlight, WaitForButtonClick(target->Get<engine::Button>())));
  // Moved only after the start, so the later checks fail unless the hole follows.
  target->SetAnchoredPosition({-600, -200});
  Run(0.6f);
  const auto view = SceneObject::FindFirst<TutorialHighlightView>();
  const UiRect seen = GetUiRect(view->Owner().Find("CenterImage")->Get<engine::UiTransform>());
  // Both edges of the hole are rounded to whole pixels, each by up to half a pixel, hence the
  // tolerance of 1.
  EXPECT_NEAR(seen.Width, GetUiRect(target).Width * 1.2f, 1);
  EXPECT_NEAR(seen.Center().y, GetScreenPosition(*target).Y, 1);

  int blocked = 0;
  SceneObject::FindFirst<InputBlockView>()->OnClick = [&] { ++blocked; };
  // This tap meets the blocker, while the next goes through the hole and ends the wait.
  Finger::Tap(*screen->Find("Other"));
  Finger::Tap(target->Owner());
  Step();
  EXPECT_EQ(blocked, 1);
  EXPECT_FALSE(SceneObject::FindFirst<InputBlockView>());
  // Touches are free at once, but the dimming still fades out, by default for 0.5 seconds, which
  // the Run(0.6f) below outlasts.
  EXPECT_FALSE(highlight->IsDestroyed());
  Finger::Tap(*screen->Find("Other"));
  EXPECT_EQ(clicks, "TargetOther");
  Run(0.6f);
  EXPECT_TRUE(highlight->IsDestroyed());
}

TEST_F(Highlights, ATapDuringTheDelayNeitherClicksNorCounts) {
  const engine::RoutineHandle wait = engine::StartRoutine(WithAccidentalClickPrevention({}, 1));
  Finger::Tap(target->Owner());
  Run(1);
  // Still running after the delay, so the early tap was not kept for later.
  EXPECT_TRUE(wait.IsRunning());
  Finger::Tap(*screen->Find("Other"));
  EXPECT_FALSE(wait.IsRunning());
  EXPECT_EQ(clicks, "Other");
}

TEST_F(Highlights, ScreenPositionsCountFromTheTopLeft) {
  // An odd width shows that the half pixel is kept: 1081 / 2 = 540.5.
  engine::Screen::SetSize(1081, 1920);
  EXPECT_EQ(ScreenPosition(AnchorPoint::BottomCenter), ScreenPosition(540.5f, 1920));
  EXPECT_THROW(ScreenPosition{static_cast<AnchorPoint>(9)}, base::ArgumentOutOfRangeError);
  const UiRectData before = UiRectData::From(*target);
  MoveTo(*target, {100, 200});
  EXPECT_NEAR(GetUiRect(target).Center().y, 200, 0.01);
  EXPECT_NEAR(GetUiRectFromScreenCanvas(*target, *screen->Get<engine::Canvas>()).Center().y, 200, 0.01);
  target->SetAnchor({0, 0});
  before.ApplyTo(*target);
  EXPECT_NEAR(target->AnchoredPosition().x, -400, 0.01);
  target->Owner().DestroyNow();
  // A destroyed target gives an empty rectangle, whereas an empty list of targets throws.
  EXPECT_EQ(GetUiRect(target), UiRect{});
  EXPECT_THROW(GetUiRectThatEncapsulateAll({}), base::InvalidOperationError);
}

TEST(Rectangles, ExpandAboutTheirCentreAndTurnClockwise) {
  // The centre stays at x = 20, so doubling the width to 40 moves the left edge to 0.
  EXPECT_EQ((UiRect{10, 10, 20, 20}.Expand(2, 1).ToString()), "(X=0, Y=10, Width=40); Height=20");
  const RotatedRect2D turned{{0, 0}, {4, 2}, 45};
  // Both points lie about 1.84 from the centre. Turned clockwise, the long side with its half
  // length of 2 reaches the first, but the short side with its half length of 1 falls short of the
  // second.
  EXPECT_TRUE(turned.ContainsPoint({1.3f, -1.3f}));
  EXPECT_FALSE(turned.ContainsPoint({1.3f, 1.3f}));
}

}  // namespace
}  // namespace engine_support
