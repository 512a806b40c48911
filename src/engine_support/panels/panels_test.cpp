/*
 * Builds panels on a canvas, lets the engine run two steps so that the layout settles, then checks
 * positions and the effect of taps.
 */
#include <gmock/gmock.h>

#include "engine/canvas/ui_transform.h"
#include "engine/testing/engine_fixture.h"
#include "engine/testing/finger.h"
#include "engine_support/panels/panel_list.h"

namespace engine_support {
namespace {

using Panels = engine::EngineTest;

// Adds a heading at each change of data, so the number of children tells how often a row was
// bound.
struct NameRow : ListItemView<std::string> {
  void OnDataChanged() override { Content().Add(H3(Data())); }
};

TEST_F(Panels, PadEachSideByItselfAndShareOutSpareRoom) {
  const PanelElement first = LeftToggle("Fast");
  const PanelElement last = H2("End").WithSize(100, 50);
  const PanelElement row = HGroup({first, FlexibleSpace(), last}).WithSize(1000, 200).WithPadding({0, 10, 0, 50});
  PanelElement(Build("Screen +Canvas")).Add(row);
  Step(2);
  // Measures in the row's own space, whose origin is its centre: 1000 wide, it reaches from -500
  // to 500.
  const auto edge = [&](const PanelElement& element, int corner) {
    return row.Node().Place().ToLocal(engine::UiTransform::Of(element.Node()).Corners()[corner]).x;
  };
  // The left padding of 50 puts the first edge at -500 + 50, the right one of 10 the last edge at
  // 500 - 10. Equal paddings of 30 would fail both checks.
  EXPECT_NEAR(edge(first, 0), -450, 0.1);
  EXPECT_NEAR(edge(last, 2), 490, 0.1);
  engine::Finger::Tap(first.Node());
  EXPECT_TRUE(first.Node().Get<engine::Toggle>()->IsOn());
}

TEST_F(Panels, AListBindsEachRowOnceAndSelectsWhatIsTapped) {
  const auto list = EListView<std::string>::Create([](engine::SceneObject& row) { return row.Add<NameRow>(); });
  PanelElement(Build("Screen +Canvas")).Add(list->Element());
  list->SetDataSource({"Ann", "Bob", "Cy"});
  Step(2);
  const auto second = list->Owner().Children().at(1);
  EXPECT_EQ(second->Get<NameRow>()->ListIndex, 1);
  EXPECT_EQ(second->Children().size(), 1u);
  engine::Finger::Tap(*second);
  EXPECT_EQ(list->SelectedData(), "Bob");
  list->SetSelectedData("Nobody");
  EXPECT_EQ(list->SelectedIndex(), -1);
}

}  // namespace
}  // namespace engine_support
