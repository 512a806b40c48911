/*
 * Follows scenes from their text description to finished pixels. A test builds a small scene,
 * changes it or lets frames pass, and reads single pixels of a snapshot or of a camera's target;
 * some compare whole bitmaps, count quads or read warnings. The fixture fixes the screen at 200 x
 * 100 and adds two plain pictures, so that the expected places can be worked out by hand.
 */
#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "engine/raster/raster.h"
#include "engine/templates/template.h"
#include "engine/testing/engine_fixture.h"
#include "engine/widgets/image.h"

namespace engine {
namespace {

// Alpha is the highest byte, then red, green and blue.
constexpr Pixel red = 0xFFFF0000;
constexpr Pixel green = 0xFF00FF00;
constexpr Pixel blue = 0xFF0000FF;

// Offers a picture that is red on its left half and green on its right, and a white one. At takes
// a new snapshot at each call, so it shows changes made just before; At(0, 0) is column 100, row
// 49 from the top.
class Drawing : public EngineTest {
 protected:
  Drawing() {
    Screen::SetSize(200, 100);
    AddAsset("halves.svg",
             R"(<svg viewBox="0 0 2 2"><path d="M0 0h1v2H0z" fill="#f00"/><path d="M1 0h1v2H1z" fill="#0f0"/></svg>)");
    AddAsset("white.svg", R"(<svg viewBox="0 0 2 2"><path d="M0 0h2v2H0z" fill="#fff"/></svg>)");
  }

  // From the middle, y up.
  static Pixel At(int x, int y) { return Screen::Snapshot().At(100 + x, 49 - y); }
};

TEST_F(Drawing, APictureIsRasterisedAtTheSizeShownAndLandsOnWholePixels) {
  Build("Screen +Canvas referenceSize=200,100\n  Coin at=0.3,0.3 size=64 +Image sprite=coin");
  // The ground colour comes from a corner that the coin does not reach.
  Bitmap expected(200, 100, Screen::Snapshot().At(0, 0));
  // The coin's left edge falls at 100.3 - 32 = 68.3 and its top at 100 - 50.3 - 32 = 17.7, which
  // round to 68 and 18.
  expected.Lay(Assets::Get<Sprite>("coin")->Pixels(64, 64), 68, 18);
  EXPECT_TRUE(Screen::Snapshot() == expected);
}

TEST_F(Drawing, TilesJoinWithoutASeamWhereverTheyLieAndHoweverTheyTurn) {
  const auto root =
      Build("Screen +Canvas referenceSize=200,100\n  Lane size=400,400 +Image sprite=white fit=Tile zoom=7");
  // Even at 0.611 the lane is about 244 wide and high, so it covers the screen and a pixel that is
  // not pure white must come from a seam.
  for (const auto& [scale, degrees] : {std::pair(0.873f, 0.0f), {0.611f, 0.0f}, {0.8f, 20.0f}}) {
    root->Find("Lane")->Place().SetLocalScale(scale);
    root->Find("Lane")->Place().SetLocalAngles({0, 0, degrees});
    EXPECT_TRUE(Screen::Snapshot() == Bitmap(200, 100, 0xFFFFFFFF)) << scale;
  }
}

TEST_F(Drawing, NothingIsDrawnBelowAPictureThatHidesIt) {
  const auto root = Build(R"(Screen +Canvas referenceSize=200,100
  Coin size=64 +Image sprite=coin
  Cover fill +Image sprite=white fit=Cover
  Star size=64 +Image sprite=star)");
  const auto quadsAfterAFrame = [] {
    Screen::Snapshot();
    return Stage().Draw(Artwork::Need::Soon).quads.size();
  };
  // The star and the cover; the coin below is left out.
  EXPECT_EQ(quadsAfterAFrame(), 2U);
  UiTransform& cover = UiTransform::Of(*root->Find("Cover"));
  // One unit narrower, the cover still lies over the whole coin but no longer fills the screen,
  // and that is enough for the coin to be drawn again.
  cover.SetSizeDelta({-1, 0});
  EXPECT_EQ(quadsAfterAFrame(), 3U);
  cover.SetSizeDelta({0, 0});
  // Full size again, but now translucent, so what lies below must be kept.
  cover.Get<Image>()->SetAlpha(0.9f);
  EXPECT_EQ(quadsAfterAFrame(), 3U);
}

TEST_F(Drawing, CanvasesGoByOrderAndMasksAndGroupsHoldForWhatIsBelow) {
  const auto root = Build(R"(Root world
  High rect +Canvas referenceSize=200,100 order=2
    Window size=20 +Mask
      Wide size=80 +Image color=#f00
    Faded at=60,0 +CanvasGroup alpha=0.5
      Dot size=10 +Image color=#0f0
    Sunk at=-60,0 size=10 +Image color=#f00 +Canvas order=0
  Low rect +Canvas order=1
    Ground fill +Image color=#00f)");
  // The mask is 20 wide and ends between columns 109 and 110, which cuts off the rest of Wide.
  EXPECT_EQ(At(9, 0), red);
  EXPECT_EQ(At(10, 0), blue);
  // Sunk has a canvas of its own with order 0, so Ground, of order 1, covers it although its
  // parent has order 2.
  EXPECT_EQ(At(-60, 0), blue);
  // The green byte: half of 255 from the faded dot, over a ground that has no green.
  EXPECT_NEAR(At(60, 0) >> 8 & 255, 128, 1);
  // What lies below the switched-off canvas vanishes with it.
  root->Find("High")->Get<Visual>()->SetEnabled(false);
  EXPECT_EQ(At(9, 0), blue);
}

TEST_F(Drawing, AMaterialPropertyThatNothingDrawsIsWarnedOfOnce) {
  // The second material adds no warning, since names are remembered across materials; _Alpha is
  // drawn and never warned of. An undrawn value is stored all the same.
  for (const Ref<Material>& material : {New<Material>(), New<Material>()}) {
    material->Set("_Alpha", 0.5f);
    material->Set("_Wobble", 0.5f);
    material->Set("_Noise", Assets::Get<Sprite>("white"));
    EXPECT_EQ(material->Get("_Wobble"), 0.5f);
  }
  EXPECT_THAT(TakeWarnings(), testing::ElementsAre(testing::HasSubstr("_Wobble"), testing::HasSubstr("_Noise")));
}

TEST_F(Drawing, ACardShowsTheSideThatFacesTheCameraAndSortsAsOne) {
  const auto root = Build(R"(Root world
  Eye position=0,10,0 rotation=90,0,0 +Camera
  Card +SortingGroup order=1 +MeshRenderer front=white back=halves size=8
    Mark position=0,0,3 +SpriteRenderer sprite=white size=1 color=#f00 flat oneSided order=9
  Other position=0,0,-3 +SpriteRenderer sprite=white size=1 color=#00f flat order=2)");
  // The camera sees about 11.55 units of height at depth 10, or 8.66 pixels a unit, so z = 3 lies
  // 26 pixels above the middle.
  EXPECT_EQ(At(-15, 0), 0xFFFFFFFF);
  EXPECT_EQ(At(0, 26), red);
  EXPECT_EQ(At(0, -26), blue);
  // At depth 11 a z of 3.3 falls on the same 26 pixels. Other, of order 2, now hides Mark although
  // Mark has order 9 and is nearer: inside a group the order counts among its members, and outside
  // the group's order 1 does.
  root->Find("Other")->Place().SetPosition({0, -1, 3.3f});
  EXPECT_EQ(At(0, 26), blue);

  root->Find("Other")->SetActive(false);
  // Turned over, the card shows its back unmirrored, red on the left.
  root->Find("Card")->Place().SetLocalAngles({0, 0, 180});
  EXPECT_EQ(At(-15, 0), red);
  EXPECT_EQ(At(15, 0), green);
  // Mark would cover this pixel, but it is one-sided and now faces away.
  EXPECT_EQ(At(2, 26), green);
}

TEST_F(Drawing, CameraPointsGoThereAndBackAndACanvasFillsTheView) {
  for (const std::string lens : {"fieldOfView=40", "orthographicSize=7"}) {
    const auto root = Build("Eye world position=1,9,-3 rotation=70,10,0 +Camera " + lens +
                            "\n  Hud rect +Canvas camera=Eye distance=4");
    const Ref<Camera> camera = root->Get<Camera>();
    const Vec3 point(2, 0, 1);
    const Vec3 seen = camera->WorldToScreen(point);
    const Ray ray = camera->Through(seen);
    EXPECT_LT(glm::distance(camera->ScreenToWorld(seen), point), 1e-3f);
    // The ray starts at the camera in perspective and beside it on the view plane if orthographic;
    // either way it must meet the point at its distance.
    EXPECT_LT(glm::distance(ray.At(glm::distance(ray.origin, point)), point), 1e-3f);
    const Rect box = UiTransform::Of(*root->Find("Hud")).ScreenBox();
    // Zero if the box runs exactly from the lower left corner to the upper right one.
    EXPECT_LT(glm::length(box.Min()) + glm::distance(box.Max(), Screen::Size()), 0.01f);
  }
}

TEST_F(Drawing, ACameraFillsItsTargetButNoPixelIsMadeUntilSomebodyLooks) {
  const auto root = Build(R"(Root world
  Eye position=0,0,-5 +Camera orthographicSize=2 clear=#00f layers=[Postcard]
  Seen layer=Postcard +SpriteRenderer sprite=halves size=2
  Unseen +SpriteRenderer sprite=white size=4 order=1)");
  Assets::Get<Template>("sample_popup")->Instantiate();
  const Ref<Sprite> target = Sprite::Target(64, 64);
  root->FirstBelow<Camera>()->SetTarget(target);
  const uint64_t before = Raster::MadeCount();
  Step(3);
  // The target must keep what it needs to be painted after the camera and the scene are gone.
  root->DestroyNow();
  EXPECT_EQ(Raster::MadeCount(), before);
  const Bitmap picture = target->Pixels(64, 64);
  // Four units span 64 pixels, so the picture fills columns 16 to 48 and turns from red to green
  // at 32. Unseen would cover it all, but its layer is not among the camera's.
  EXPECT_THAT((std::array{picture.At(4, 32), picture.At(24, 32), picture.At(40, 32)}),
              testing::ElementsAre(blue, red, green));
}

TEST_F(Drawing, ATargetOnTheScreenShowsWhatItsCameraSeesNowAndNothingBeyondItsEdges) {
  const auto root = Build(R"(Root world
  Eye position=0,0,-5 +Camera orthographicSize=2 clear=#00f layers=[Postcard]
  Seen layer=Postcard position=2,1,0 +SpriteRenderer sprite=halves size=2
  Hud rect +Canvas referenceSize=200,100
    Card size=80,40 +Image fit=Cover)");
  const Ref<Sprite> target = Sprite::Target(64, 64);
  root->FirstBelow<Camera>()->SetTarget(target);
  root->FirstBelow<Image>()->SetSprite(target);
  Step();
  const Pixel ground = At(-90, 0);
  // The card shows 20 pixels a unit and is cropped to 80 x 40. Red spans 20 to 40 across; green
  // would begin at 40, so a spill past the edge would show at (50, 10).
  EXPECT_THAT((std::array{At(30, 10), At(30, -10), At(50, 10), At(30, 30)}),
              testing::ElementsAre(red, blue, ground, ground));
  root->Find("Seen")->Place().SetLocalPosition({0, -1, 0});
  Step();
  EXPECT_THAT((std::array{At(30, 10), At(-10, -10), At(10, -10)}), testing::ElementsAre(blue, red, green));
}

TEST_F(Drawing, ADissolveRisesFromBelowAndEitherBringsThePictureOrTakesIt) {
  const auto root = Build(R"(Root world
  Eye position=0,0,-5 +Camera orthographicSize=2 clear=#00f
  Seen +SpriteRenderer sprite=halves size=4)");
  Material& material = root->FirstBelow<SpriteRenderer>()->OwnMaterial();
  // Reads one column of the red half, near its lower and its upper edge.
  const auto lowAndHigh = [&](float cutoff, float appears) {
    material.Set("_Cutoff", cutoff);
    material.Set("_Enable_on_Disable_off", appears);
    return std::pair(At(-20, -48), At(-20, 48));
  };
  EXPECT_EQ(lowAndHigh(-0.03f, 1), std::pair(blue, blue));
  EXPECT_EQ(lowAndHigh(0.5f, 1), std::pair(red, blue));
  EXPECT_EQ(lowAndHigh(1.03f, 1), std::pair(red, red));
  EXPECT_EQ(lowAndHigh(0.5f, 0), std::pair(blue, red));
  // Still at cutoff 0.5 from the last call: the edge of the dissolve runs through the middle in a
  // colour of its own.
  EXPECT_THAT(At(-20, 0), testing::Not(testing::AnyOf(red, blue)));
}

TEST_F(Drawing, ACameraBlendsToTheHighestAndNewestOfItsOwnVirtualCameras) {
  const auto root = Build(R"(Root world
  Set
    Eye +Camera +CameraBrain blendSeconds=1
    Home position=0,0,-4 +VirtualCamera
    Near off position=2,0,0 +VirtualCamera fieldOfView=30
    Low off position=9,9,9 +VirtualCamera priority=0
  Stranger position=7,7,7 +VirtualCamera priority=5)");
  const Ref<Camera> eye = root->FirstBelow<Camera>();
  // The first camera is taken at once, without a blend.
  Step();
  EXPECT_EQ(eye->Place().Position(), Vec3(0, 0, -4));
  root->Find("Near")->SetActive(true);
  // Low comes on last but loses by its priority; Stranger has the higher one but does not stand
  // under the same Set as the brain.
  root->Find("Low")->SetActive(true);
  Run(0.5f);
  // Half of the one second: x is midway from 0 to 2, and the field of view midway from 60 to 30.
  EXPECT_NEAR(eye->Place().Position().x, 1, 0.1f);
  EXPECT_NEAR(eye->FieldOfView(), 45, 2);
  // Moved during the blend, which must end where the camera stands now.
  root->Find("Near")->Place().SetPosition({3, 0, 0});
  Run(0.6f);
  EXPECT_EQ(eye->Place().Position(), Vec3(3, 0, 0));
  root->Find("Near")->Destroy();
  Run(1.2f);
  EXPECT_EQ(eye->Place().Position(), Vec3(0, 0, -4));
}

TEST_F(Drawing, ACompositionLaysItsPartsFromTheUpperLeftAndAMaterialCopyIsItsOwn) {
  const TextStyle ink{.size = 80, .color = Color::Hex(0x0000FF), .fat = 0.1f};
  const Bitmap face = Sprite::Compose({100, 100}, {SpriteLayer::Picture(Assets::Get<Sprite>("halves"), {25, 25}, 50),
                                                   SpriteLayer::Words("I", ink, {75, 60})})
                          ->Pixels(200, 200);
  // Rasterised at twice its size, so places double: the letter at (75, 60) is found at (150, 120).
  // Where no layer lies the pixel stays fully transparent.
  EXPECT_THAT((std::array{face.At(10, 10), face.At(90, 90), face.At(150, 120), face.At(10, 190)}),
              testing::ElementsAre(red, green, blue, 0U));

  AddAsset("warm.asset", "Material colors={_Tint=#f00} textures={_MainTex=white}");
  const auto root = Build("Screen +Canvas\n  A size=400 +Image material=warm");
  EXPECT_EQ(At(0, 0), red);
  root->FirstBelow<Renderer>()->OwnMaterial().Set("_Tint", Color::Hex(0x00FF00));
  EXPECT_EQ(At(0, 0), green);
  // The change went to the renderer's own copy; the shared asset keeps its red.
  EXPECT_EQ(Assets::Get<Material>("warm")->GetColor("_Tint"), Color::Hex(0xFF0000));
}

TEST_F(Drawing, EveryShippedPictureIsSoundAndABrokenOneNamesItsFile) {
  const auto pictures = Assets::LoadLabel<Sprite>("pictures");
  // Without a lower bound an empty label would pass the loop below.
  EXPECT_GT(pictures.size(), 300U);
  for (const auto& picture : pictures) {
    EXPECT_FALSE(picture.HasFailed()) << picture.Error();
  }
  AddAsset("torn.svg", "<svg viewBox='0 0 9 9'>\n<g>");
  EXPECT_THAT(Assets::Load<Sprite>("torn").Error(), testing::HasSubstr("torn.svg:2: expected </g>"));
}

}  // namespace
}  // namespace engine
