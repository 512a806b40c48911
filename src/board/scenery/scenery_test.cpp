#include <gmock/gmock.h>

#include "board/piles/discard_pile_controller.h"
#include "board/piles/tableau_controller.h"
#include "board/scenery/background_mat_controller.h"
#include "board/scenery/camera_shake.h"
#include "board/testing/board_fixture.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "levels/level_converter.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

namespace board {
namespace {

using namespace engine;
using levels::LevelDifficulty;
using rules::LevelType;
using SceneryTest = BoardTest;

constexpr int shippedLevels = 140;

Vec2 SizeOf(const rules::SlotDefinition& slot) {
  if (slot.Type != rules::CardType::HoldSlotGateCard) return CardView::size;
  const framework::Size2D size = rules::HoldSlotGateCard::GetHoldSlotGateSize(slot.AdditionalData > 0);
  return {size.Width, size.Height};
}

// The box on the board around all cards of a level.
Rect ExtentOf(const levels::LevelData& level, const TableauController& tableau) {
  Vec2 least(0, 10);
  Vec2 most = least;
  for (const rules::TableauSlot& slot : levels::LevelConverter::CreateLayoutFrom(level)) {
    for (const Vec2 side : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1), Vec2(1, 1)}) {
      const Vec2 offset = side * SizeOf(slot.SlotDefinition) / 2.0f;
      const Vec3 corner =
          TableauController::GetPosition(slot) + tableau.GetRotation(slot) * Vec3(offset.x, 0, offset.y);
      least = glm::min(least, Vec2(corner.x, corner.z));
      most = glm::max(most, Vec2(corner.x, corner.z));
    }
  }
  return Rect::Between(least, most);
}

// The HUD keeps to the upper 145 canvas units, and to the counter below the top of the piles.
TEST_F(SceneryTest, EveryLevelLiesBetweenTheControlsOnEveryScreen) {
  constexpr float headerHeight = 145 / 29.44f;
  Play(1);
  std::vector<Rect> extents;
  for (int ordinal = 1; ordinal <= shippedLevels; ++ordinal)
    extents.push_back(ExtentOf(ShippedLevel(ordinal), Mat().Tableau()));

  for (const int width : {1200, 1440, 1600, 1949, 2100}) {
    Screen::SetSize(width, 900);
    const Camera& camera = Mat().MatCamera();
    const Vec3 upperRight = camera.ViewToWorld({1, 1, camera.Place().Position().y});
    const float topOfPiles = Mat().DiscardPile().GetContainerPosition().z + CardView::size.y / 2;
    for (size_t index = 0; index < extents.size(); ++index) {
      SCOPED_TRACE(testing::Message() << "level " << index + 1 << " at " << width << " by 900");
      EXPECT_LT(std::max(-extents[index].x, extents[index].Max().x), upperRight.x);
      EXPECT_LT(extents[index].Max().y, upperRight.z - headerHeight);
      EXPECT_GT(extents[index].y, topOfPiles);
    }
  }
}

TEST_F(SceneryTest, TheMatFollowsTheKindOfLevel) {
  Open(1);
  const auto table = Mat().Find<BackgroundMatController>();
  EXPECT_EQ(table->GetMatScheme(false, LevelType::Regular, LevelDifficulty::Easy).pattern, "mat-normal");
  EXPECT_EQ(table->GetMatScheme(false, LevelType::Regular, LevelDifficulty::Hard).pattern, "mat-hard");
  EXPECT_EQ(table->GetMatScheme(false, LevelType::Bonus, LevelDifficulty::Hard).pattern, "mat-event");
  EXPECT_EQ(table->GetMatScheme(true, LevelType::Bonus, LevelDifficulty::Hard).pattern, "mat-expert");
}

TEST_F(SceneryTest, AShakenCameraReturnsAndCallsBackOnce) {
  Open(1);
  const Transform& eye = Mat().MatCamera().Place();
  const Vec3 home = eye.Position();
  int calls = 0;
  eye.Get<CameraShake>()->RegisterShakeDurationCompleteCallback(0.2f, [&] { ++calls; });
  Step(2);
  EXPECT_NE(eye.Position(), home);
  Run(0.5f);
  EXPECT_EQ(eye.Position(), home);
  EXPECT_EQ(calls, 1);
}

TEST_F(SceneryTest, TheWarmUpRunsOnceAVersion) {
  AddAsset("warm.templet", "Warm world\n  A +SpriteRenderer sprite=coin\n  B +SpriteRenderer sprite=star");
  for (const bool isFirstStart : {true, false}) {
    const Ref<SceneObject> warmer =
        Build("Warmer world +ShaderPrewarmer prewarmCamera=Eye prewarmAssets=warm\n  Eye +Camera");
    Step();
    EXPECT_EQ(warmer->Children().size(), isFirstStart ? 2u : 1u);
    Step(4);
    EXPECT_EQ(warmer->Children().size(), 1u);
  }
}

}  // namespace
}  // namespace board
