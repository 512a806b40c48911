/*
 * Checks the boxes that anchors, groups and labels end up with, in screen pixels from the lower
 * left. Trees are written as template text and laid out on a screen as large as the canvas's
 * reference size, so that a unit is a pixel until a test resizes the screen. Groups are worked off
 * at the end of a frame, so a change to the content needs a step, or an explicit rebuild, before
 * its box is read.
 */
#include "engine/canvas/layout.h"

#include "engine/canvas/ui_transform.h"
#include "engine/drawing/screen.h"
#include "engine/testing/engine_fixture.h"
#include "engine/widgets/label.h"

namespace engine {
namespace {

class Layout : public EngineTest {
 protected:
  void Lay(const std::string& nodes) {
    Screen::SetSize(1000, 500);
    root = Build("Screen +Canvas referenceSize=1000,500\n" + nodes);
    Step();
  }
  // x and y are the lower left corner, z is the width and w the height.
  Vec4 Box(std::string_view name) const {
    const Rect box = UiTransform::Of(*root->Find(name)).ScreenBox();
    return {box.Min(), box.Size()};
  }

  Ref<SceneObject> root;
};

// The smaller ratio wins: 500/1000 = 0.5 against 375/500 = 0.75, so the corner's 100 by 50 become
// 50 by 25.
TEST_F(Layout, AnchorsFollowTheWindowAndTheReferenceSizeStaysInView) {
  Lay("  Corner anchor=1,1 pivot=1,1 at=-10,-10 size=100,50\n  Frame inset=20");
  EXPECT_EQ(Box("Corner"), Vec4(890, 440, 100, 50));
  Screen::SetSize(500, 375);
  EXPECT_EQ(Box("Corner"), Vec4(445, 345, 50, 25));
  EXPECT_EQ(Box("Frame"), Vec4(10, 10, 480, 355));
}

// Line is 30 + 4 + 30 = 64 wide and 40 high. List adds its padding: 64 + 10 = 74 by 20 + 10 + 40 +
// 10 = 80.
TEST_F(Layout, NestedGroupsFollowTheirContentWithinOneFrame) {
  Lay(R"(  List anchor=0,1 pivot=0,1 +Column spacing=10 padding=5 align=TopLeft
    Head size=50,20
    Line +Row spacing=4
      A size=30,40
      B size=30,10
      Free size=99 +LayoutElement ignore)");
  EXPECT_EQ(Box("List"), Vec4(0, 420, 74, 80));
  EXPECT_EQ(Box("B"), Vec4(39, 440, 30, 10));
  root->Find("A")->SetActive(false);
  Step();
  EXPECT_EQ(Box("List"), Vec4(0, 450, 60, 50));
  EXPECT_EQ(Box("B"), Vec4(5, 455, 30, 10));
}

// Two cells with their gap take 210 of the 250, and a third would need 320, so C gets a row of its
// own.
TEST_F(Layout, SpareRoomGoesToTheFlexibleAndAGridCentresItsLastRow) {
  Lay(R"(  Bar size=300,40 +Row stretch
    Fixed size=60,10
    Rest +LayoutElement flexible=1
  Shelf size=250,0 +Grid cell=100 spacing=10
    A
    B
    C)");
  EXPECT_EQ(Box("Rest"), Vec4(410, 230, 240, 40));
  EXPECT_EQ(Box("B"), Vec4(505, 255, 100, 100));
  EXPECT_EQ(Box("C"), Vec4(450, 145, 100, 100));
}

TEST_F(Layout, AColumnGrowsWithItsTextAndRebuildsAtOnceWhileInactive) {
  Lay("  Note size=200,0 +Column stretch\n    Words +Label size=40 text=One");
  EXPECT_EQ(Box("Note").w, 50);
  const Ref<Label> label = root->FirstBelow<Label>();
  label->SetText("Three longer lines");
  Step();
  EXPECT_GE(Box("Note").w, 100);
  EXPECT_TRUE(Label::AllCutOff().empty());

  root->SetActive(false);
  label->SetText("One");
  LayoutGroup::RebuildBelow(*root);
  EXPECT_EQ(Box("Note").w, 50);
}

}  // namespace
}  // namespace engine
