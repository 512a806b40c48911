/*
 * Checks where a tutorial's text box stands, how it moves aside and when it goes, by driving the
 * hint and reading the objects of its view. At 2436 by 1125 the offsets in canvas units equal
 * pixels, so positions can be compared directly. Rectangles given to the hint count y from the
 * top, while the engine's boxes count it from the bottom. Time has to run in between, since the
 * bubble pops in gradually.
 */
#include "ui/hints/text_hint.h"

#include <gmock/gmock.h>

#include "contracts/audio/testing/heard_cues.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/input/ui_events.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/highlights/overlay_views.h"
#include "ui/testing/ui_world.h"

namespace ui {
namespace {

using namespace engine_support;
using engine::SceneObject;
using TextHints = UiTest;

TEST_F(TextHints, StandInTheirPlaceForAsLongAsTheWaitBesideThem) {
  engine::Screen::SetSize(2436, 1125);
  const audio::HeardCues& heard = audio::HeardCues::AddTo(context);
  // The hint doesn't end by itself: the int published below ends the wait beside it, which stops
  // the coroutine and hides the box.
  engine::StartRoutine(
      WaitForAny(ShowTutorialTextAndWaitCoroutine({"Key", "Tap a card"}, TextHint::ScreenPos::NextToHostRight),
                 WaitForEvent<int>()));
  Run(1);
  const auto view = SceneObject::FindFirst<TutorialTextView>();
  const engine::Vec2 middle = view->Owner().Find("Bubble")->Place().Position();
  // NextToHostRight is -750, -700 from the top right corner, which makes 1686, 425 here.
  EXPECT_LT(glm::distance(middle, engine::Vec2(2436 - 750, 1125 - 700)), 1);
  EXPECT_EQ(TextOf("Bubble"), "Tap a card");
  EXPECT_FALSE(view->Owner().Find("Confirm")->IsActive());
  EXPECT_FALSE(engine::UiEvents::IsOver(middle));
  EXPECT_THAT(heard.cues, testing::ElementsAre("PLAY_TOOLTIP_IN"));

  context.Publish(1);
  Step(2);
  EXPECT_FALSE(view);
}

TEST_F(TextHints, StepAsideAndKeepTheirDistanceFromTheEdge) {
  engine::Screen::SetSize(2436, 1125);
  // Walls from the upper to the lower edge. The nearest place beside the first is on the window's edge, and the second
  // leaves barely enough room.
  for (const UiRect wall : {UiRect{760, 0, 240, 1125}, UiRect{790, 0, 1646, 1125}}) {
    TextHint hint("Tap a card to clear it, and then another one", TextHint::ScreenPos::NextToHost);
    hint.Show();
    EXPECT_TRUE(hint.KeepClearOf({wall}, 40));
    Run(1);
    const engine::Rect box =
        engine::UiTransform::Of(*SceneObject::FindFirst<TutorialTextView>()->Owner().Find("Bubble")).ScreenBox();
    // Where the full 40 doesn't fit, the hint tries half of it, for the gap and for the edge
    // alike, hence 20.
    EXPECT_TRUE(box.Max().x <= wall.X - 20 || box.x >= wall.X + wall.Width + 20) << wall.X;
    EXPECT_GE(box.x, 20);
    EXPECT_LE(box.Max().x, 2436 - 20);
    hint.Hide();
    // The old view needs time to go, or FindFirst could return it for the next wall.
    Run(1);
  }
}

TEST_F(TextHints, HideTheLeastOfAllElseWhereNoPlaceIsFree) {
  engine::Screen::SetSize(2436, 1125);
  const UiRect ground{0, 0, 2436, 1125};
  const UiRect words{400, 500, 600, 300};
  TextHint hint("Tap a card", TextHint::ScreenPos::NextToHost);
  hint.Show();
  const auto box = [] { return SceneObject::FindFirst<TutorialTextView>()->Owner().Find("Place")->Place().Position(); };
  const engine::Vec3 before = box();
  // The box lies on the ground wherever it goes, which counts as 1 hidden thing. Staying costs
  // that less the tolerated 0.25, and no move can beat 0.75.
  EXPECT_TRUE(hint.KeepClearOf({}, 40, {ground}));
  EXPECT_EQ(box(), before);
  // The words are hidden here but not everywhere, so now a move pays for its distance.
  EXPECT_TRUE(hint.KeepClearOf({}, 40, {ground, words}));
  Run(1);
  const engine::Rect bubble =
      engine::UiTransform::Of(*SceneObject::FindFirst<TutorialTextView>()->Owner().Find("Bubble")).ScreenBox();
  // The words' lower edge, counted from the bottom, is 1125 - 500 - 300 = 325.
  EXPECT_FALSE(bubble.Overlaps({words.X, 1125 - words.Y - words.Height, words.Width, words.Height}));
}

TEST_F(TextHints, ComeBackIntoAWindowThatShrinks) {
  engine::Screen::SetSize(2436, 1827);
  TextHint hint("Tap a card", TextHint::ScreenPos::Bottom);
  hint.Show();
  ASSERT_TRUE(hint.KeepClearOf({{0, 0, 2436, 1500}})) << "There is room below.";
  engine::Screen::SetSize(2436, 1125);
  Run(1);
  // With nothing to avoid, a place still counts as free only if it is on the screen, so an empty
  // list is enough to bring the box back.
  EXPECT_TRUE(hint.KeepClearOf({}));
  const engine::Rect box =
      engine::UiTransform::Of(*SceneObject::FindFirst<TutorialTextView>()->Owner().Find("Bubble")).ScreenBox();
  EXPECT_GE(box.y, 20);
  EXPECT_LE(box.Max().y, 1125 - 20);
}

}  // namespace
}  // namespace ui
