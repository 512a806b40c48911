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
  engine::StartRoutine(
      WaitForAny(ShowTutorialTextAndWaitCoroutine({"Key", "Tap a card"}, TextHint::ScreenPos::NextToHostRight),
                 WaitForEvent<int>()));
  Run(1);
  const auto view = SceneObject::FindFirst<TutorialTextView>();
  const engine::Vec2 middle = view->Owner().Find("Bubble")->Place().Position();
  EXPECT_LT(glm::distance(middle, engine::Vec2(2436 - 750, 1125 - 700)), 1);
  EXPECT_EQ(TextOf("Bubble"), "Tap a card");
  EXPECT_FALSE(view->Owner().Find("Confirm")->IsActive());
  EXPECT_FALSE(engine::UiEvents::IsOver(middle));
  EXPECT_THAT(heard.cues, testing::ElementsAre("PLAY_TOOLTIP_IN"));

  context.Publish(1);
  Step(2);
  EXPECT_FALSE(view);
}

}  // namespace
}  // namespace ui
