/*
 * Checks that no card lies under a control, at three screen widths. For each width it gathers the
 * screen boxes of the touchable graphics in the Hud, then shows the slots of one shipped level
 * after another in the same scene and compares each card's box with each control's.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "board/scenery/board_frame.h"
#include "board/testing/board_fixture.h"
#include "engine/canvas/ui_transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/screen.h"
#include "engine/widgets/graphic.h"
#include "levels/level_converter.h"
#include "levels/progression/level_progression_settings.h"

namespace app {
namespace {

using namespace engine;
using BoardLayout = Story;

// The board lies flat in the world: its point (x, y) stands at (x, 0, y).
Rect OnScreen(const Rect& onBoard, const Camera& camera) {
  const Vec2 least(camera.WorldToScreen({onBoard.x, 0, onBoard.y}));
  const Vec2 most(camera.WorldToScreen({onBoard.Max().x, 0, onBoard.Max().y}));
  return Rect::Between(least, most);
}

// Level 31 has every control. The other levels' slots are laid into its scene.
TEST_F(BoardLayout, NoCardOfAnyLevelLiesUnderAControl) {
  StartInLevel(31);
  for (const int width : {1200, 1600, 2100}) {
    Screen::SetSize(width, 900);
    // Gives the layout frames to follow the new size before boxes are read.
    Step(2);
    std::vector<std::pair<std::string, Rect>> controls;
    for (const Ref<Graphic>& graphic : SceneObject::FindNamed("Hud")->Below<Graphic>()) {
      if (graphic->TouchBox())
        controls.emplace_back(graphic->Owner().Path(), UiTransform::Of(graphic->Owner()).ScreenBox());
    }

    // With no controls found, the loops below would pass without comparing anything.
    ASSERT_FALSE(controls.empty());

    // Ordinals count from 1, so the last one equals the number of levels.
    for (int ordinal = 1; ordinal <= std::ssize(Settings::LevelProgression().allLevels); ++ordinal) {
      const auto layout = levels::LevelConverter::CreateLayoutFrom(board::BoardTable::ShippedLevel(ordinal));
      Mat().Find<board::BoardFrame>()->Show(layout);
      for (const rules::TableauSlot& slot : layout) {
        const Rect card = OnScreen(board::BoardFrame::ExtentOf({slot}), Mat().MatCamera());
        for (const auto& [name, box] : controls) {
          EXPECT_FALSE(card.Overlaps(box)) << name << " in level " << ordinal << " at " << width << " by 900";
        }
      }
    }
  }
}

}  // namespace
}  // namespace app
