/*
 * Checks the scenery in a running test world: the frame around each shipped level, the choice of
 * mat, the camera's shake and the warm-up of shaders. The first three tests work on an opened
 * board, and the last builds a small world of its own.
 */
#include <gmock/gmock.h>

#include "board/piles/discard_pile_controller.h"
#include "board/scenery/background_mat_controller.h"
#include "board/scenery/board_frame.h"
#include "board/scenery/camera_shake.h"
#include "board/testing/board_fixture.h"
#include "device/quality/tier_detector.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "levels/level_converter.h"
#include "levels/progression/level_progression_settings.h"

namespace board {
namespace {

using namespace engine;
using levels::LevelDifficulty;
using rules::LevelType;
using SceneryTest = BoardTest;

// The HUD keeps to the upper 145 canvas units, and to the counter below the top of the piles.
TEST_F(SceneryTest, EveryLevelLiesBetweenTheControlsOnEveryScreen) {
  // One board serves for all levels, as the loop hands only the frame a new layout.
  Play(1);
  const auto onScreen = [this](float x, float z) { return Mat().MatCamera().WorldToScreen({x, 0, z}); };
  for (int ordinal = 1; ordinal <= std::ssize(Settings::LevelProgression().allLevels); ++ordinal) {
    const rules::TableauLayout layout = levels::LevelConverter::CreateLayoutFrom(ShippedLevel(ordinal));
    const Rect extent = BoardFrame::ExtentOf(layout);
    Mat().Find<BoardFrame>()->Show(layout);
    // The shapes run from 4:3 to 7:3. 1949 by 900 is almost the 2436 by 1125 that levels are laid
    // out for, so both narrower and wider windows are covered.
    for (const int width : {1200, 1440, 1600, 1949, 2100}) {
      SCOPED_TRACE(testing::Message() << "level " << ordinal << " at " << width << " by 900");
      Screen::SetSize(width, 900);
      // The tighter direction sets the scale. At 1200 by 900 that is the width, with 1200 / 2436
      // or about 0.49 against 0.8.
      const float pixelsPerCanvasUnit = std::min(Screen::Size().x / 2436, Screen::Size().y / 1125);
      const float topOfPiles = Mat().DiscardPile().ContentRoot().ToWorld({0, 0, CardView::size.y / 2}).z;
      EXPECT_GT(onScreen(extent.x, 0).x, 0);
      EXPECT_LT(onScreen(extent.Max().x, 0).x, width);
      // Screen y grows upwards, so the controls take their strip off the top: at 1949 by 900 the
      // limit is 900 - 145 * 0.8 = 784.
      EXPECT_LT(onScreen(0, extent.Max().y).y, 900 - 145 * pixelsPerCanvasUnit);
      EXPECT_GT(extent.y, topOfPiles);
      // The piles must stay at one height on the screen whatever the zoom, about 221 pixels at
      // 1949 by 900.
      EXPECT_NEAR(onScreen(0, topOfPiles).y / pixelsPerCanvasUnit, 276, 1);
    }
  }
}

TEST_F(SceneryTest, TheMatFollowsTheKindOfLevel) {
  Open(1);
  const auto table = Mat().Find<BackgroundMatController>();
  EXPECT_EQ(table->GetMatScheme(false, LevelType::Regular, LevelDifficulty::Easy).pattern, "mat-normal");
  EXPECT_EQ(table->GetMatScheme(false, LevelType::Regular, LevelDifficulty::Hard).pattern, "mat-hard");
  // Only the type differs from the line above, so this shows that Bonus is matched before
  // difficulty matters.
  EXPECT_EQ(table->GetMatScheme(false, LevelType::Bonus, LevelDifficulty::Hard).pattern, "mat-event");
  // The end of the content outranks both type and difficulty.
  EXPECT_EQ(table->GetMatScheme(true, LevelType::Bonus, LevelDifficulty::Hard).pattern, "mat-expert");
}

TEST_F(SceneryTest, AShakenCameraReturnsAndCallsBackOnce) {
  Open(1);
  const Transform& eye = Mat().MatCamera().Place();
  // A copy, since `eye` refers to the transform that is about to move.
  const Vec3 home = eye.Position();
  int calls = 0;
  eye.Get<CameraShake>()->RegisterShakeDurationCompleteCallback(0.2f, [&] { ++calls; });
  // Has to end within the 0.2 seconds, or the camera would be home again.
  Step(2);
  EXPECT_NE(eye.Position(), home);
  Run(0.5f);
  EXPECT_EQ(eye.Position(), home);
  EXPECT_EQ(calls, 1);
}

TEST_F(SceneryTest, TheWarmUpRunsOnceAVersion) {
  AddAsset("warm.templet", "Warm world\n  A +SpriteRenderer sprite=coin\n  B +SpriteRenderer sprite=star");
  // Both rounds share the stored preferences, so the second finds the version that the first has
  // written.
  for (const bool isFirstStart : {true, false}) {
    const Ref<SceneObject> warmer =
        Build("Warmer world +ShaderPrewarmer prewarmCamera=Eye prewarmAssets=warm\n  Eye +Camera");
    Step();
    EXPECT_EQ(warmer->Children().size(), 1u) << "It waits for the tier";
    device::DeviceTierProvider::Instance()->DetectTier();
    // No step lies between, so detection itself must run the warm-up as far as its first yield.
    // The template's instance is then the second child, next to Eye.
    EXPECT_EQ(warmer->Children().size(), isFirstStart ? 2u : 1u);
    // Two children take a frame each before the instance is destroyed, and four steps leave room
    // for that.
    Step(4);
    EXPECT_EQ(warmer->Children().size(), 1u);
  }
}

}  // namespace
}  // namespace board
