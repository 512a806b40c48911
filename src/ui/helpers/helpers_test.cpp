/*
 * Checks the helpers against small scenes built from text, where each test sets the screen or
 * feeds input, steps the engine and reads the result. The steps matter: components react in their
 * updates, so a change shows only after the next one. Expected numbers follow from the formulas of
 * the screen fits and from the sizes in the scene texts.
 */
#include "base/errors.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/testing/engine_fixture.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/helpers/entiva_utils.h"
#include "ui/helpers/grey_out_controller.h"
#include "ui/helpers/input_utils.h"

namespace ui {
namespace {

using namespace engine;
using HelpersTest = EngineTest;

TEST_F(HelpersTest, CamerasAndObjectsFitTheScreenAndFollowTheWindow) {
  Screen::SetSize(1200, 900);
  const auto wide = Build("A world +Camera fieldOfView=40 +AspectRatioPerspectiveCameraScaler")->Get<Camera>();
  const auto locked = Build("B world +Camera fieldOfView=40 +HorizontalFovPerspectiveCameraLock")->Get<Camera>();
  const Ref<SceneObject> scaled = Build("C world +AspectRatioTransformScaler");
  const auto canvas = Build("D +Canvas referenceSize=1334,750 +AspectRatioCanvasScaler")->Get<Canvas>();
  // The ratio 1200 / 900 is 0.7496 of the reference 1334 / 750, which is also the transform's
  // scale. The camera scaler gets 40 / 0.7496 - 3.14 * 0.2504 = 52.57 degrees, and the canvas fits
  // its width.
  EXPECT_NEAR(wide->FieldOfView(), 52.57f, 0.01f);
  EXPECT_NEAR(locked->FieldOfView(), 61.17f, 0.01f);
  EXPECT_NEAR(scaled->Place().LocalScale().z, 0.7496f, 0.0001f);
  EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 1200.0f / 1334);

  // At a ratio of 2.165 the screen is wider than 1334 / 750, so the camera scaler returns to 40
  // degrees, the transform to 1, and the canvas fits its height: 1125 / 750 = 1.5. For the lock
  // this is its own reference screen.
  Screen::SetSize(2436, 1125);
  Step();
  EXPECT_EQ(wide->FieldOfView(), 40);
  EXPECT_NEAR(locked->FieldOfView(), 40, 0.001f);
  EXPECT_EQ(scaled->Place().LocalScale().z, 1);
  EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 1.5f);
}

TEST_F(HelpersTest, ARectangleIsVisibleByItsCorners) {
  const Ref<SceneObject> scene = Build(R"(Scene world
  Eye +Camera
  Hud rect +Canvas camera=Eye
    Edge anchor=1,1 size=50
    Beyond anchor=1,1 at=100,0 size=50
    Covering size=9000
    List size=100 +Mask
      Scrolled at=300,0 size=50)");
  for (const std::string name : {"Edge", "Beyond", "Covering", "Scrolled"}) {
    // Edge is centred on the screen's corner, so one of its own corners is inside. Covering fills
    // the view, but its corners lie 4500 from the middle, and Scrolled starts at 275 where the
    // list's mask ends at 50.
    EXPECT_EQ(IsUIVisibleToCamera(UiTransform::Of(*scene->Find(name)), *scene->FirstBelow<Camera>()), name == "Edge");
  }
  EXPECT_THROW(EncapsulateAll({}), base::InvalidOperationError);
}

TEST_F(HelpersTest, FollowersKeepInStep) {
  const Ref<SceneObject> panel = Build(R"(Panel +CanvasGroup alpha=0 +ActiveByCanvasAlpha objects=[Sparks] +CopyUiRect
  Sparks
  Source at=5,6 size=70,80 anchor=1,0
  Target)");
  // The copy needs a frame after copying to find the rectangles equal and end.
  Step(2);
  UiTransform& source = UiTransform::Of(*panel->Find("Source"));
  EXPECT_TRUE(Compare(UiTransform::Of(*panel->Find("Target")), source));
  EXPECT_FALSE(panel->Find("Sparks")->IsActive());
  // The copying has ended by now, so this change stays with the source, while an alpha of 0.1 is
  // enough to switch Sparks on.
  source.SetSizeDelta({1, 1});
  panel->Get<CanvasGroup>()->SetAlpha(0.1f);
  Step();
  EXPECT_FALSE(Compare(UiTransform::Of(*panel->Find("Target")), source));
  EXPECT_TRUE(panel->Find("Sparks")->IsActive());
}

TEST_F(HelpersTest, ATouchThatHasEndedNoLongerCounts) {
  const Ref<SceneObject> hud = Build("Hud +Canvas\n  Plate size=200 +Image");
  Input::Feed({RawEvent::Down, Screen::Size() / 2.0f});
  Step();
  EXPECT_EQ(InputUtils::CountActiveTouches(), 1);
  EXPECT_EQ(InputUtils::GetNormalizedTouchPosition(), Vec2(0.5f));
  EXPECT_EQ(InputUtils::GetHitObject(), hud->Find("Plate"));
  // The finger lifts away from the plate, because the test for UI under the pointer goes by the
  // last position and not by the touches.
  Input::Feed({RawEvent::Up, {3, 3}});
  Step();
  EXPECT_EQ(InputUtils::CountActiveTouches(), 0);
  EXPECT_FALSE(InputUtils::IsPointerOverUIObject());
}

TEST_F(HelpersTest, GreyingOutTwiceStillRestoresTheFirstLook) {
  const Ref<SceneObject> row = Build("Row +Image +GreyOutController\n  Name off +Label color=#f00");
  const auto controller = row->Get<GreyOutController>();
  // The label's object is off, so it is found only with Which::All, as in ApplyGreyOut itself.
  const auto label = row->FirstBelow<Label>(Which::All);
  controller->ApplyGreyOut();
  // Everything is grey already at this call, and that must not replace the recorded red.
  controller->ApplyGreyOut();
  EXPECT_EQ(row->Get<Image>()->SharedMaterial()->Get("_Grey"), 1);
  EXPECT_EQ(label->Tint().g, 0.8f);
  controller->ResetGreyOut();
  // The image started without a material, and that empty reference is recorded and put back like
  // any other.
  EXPECT_FALSE(row->Get<Image>()->SharedMaterial());
  EXPECT_EQ(label->Tint(), Color::Hex(0xff0000));
}

}  // namespace
}  // namespace ui
