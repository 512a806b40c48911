#pragma once
// Developer panels, written in code. Nothing in the game uses this folder: its screens are templates.
//
//   PanelElement(canvas).Add(VGroup({H1("Cheats"), HGroup({LeftToggle("Fast"), FlexibleSpace()})}).WithPadding(16));

#include <string_view>
#include <vector>

#include "base/enum.h"
#include "engine/widgets/button.h"

namespace engine_support {

ENUM(Orientation, Horizontal, Vertical);

struct TopRightBottomLeft {
  TopRightBottomLeft(float all = 0) : TopRightBottomLeft(all, all) {}
  TopRightBottomLeft(float horizontal, float vertical)
      : TopRightBottomLeft(vertical, horizontal, vertical, horizontal) {}
  TopRightBottomLeft(float top, float right, float bottom, float left)
      : Top(top), Right(right), Bottom(bottom), Left(left) {}

  float Top;
  float Right;
  float Bottom;
  float Left;
};

// A handle to a node of a panel. Its setters can be chained.
class PanelElement {
 public:
  explicit PanelElement(engine::Ref<engine::SceneObject> node) : node(std::move(node)) {}

  engine::SceneObject& Node() const { return *node; }
  PanelElement Add(const PanelElement& child) const;
  PanelElement AddRange(const std::vector<PanelElement>& children) const;

  // A side of 0 follows the content.
  PanelElement WithSize(float width, float height) const;
  // Its share of the room that its group has to spare.
  PanelElement WithFlex(float weight) const;
  PanelElement SetVisibility(bool value) const;

  // The rest is for groups.
  PanelElement WithPadding(TopRightBottomLeft paddings) const;
  PanelElement WithHorizontalPadding(float padding) const;
  PanelElement WithVerticalPadding(float padding) const;
  PanelElement WithLeftPadding(float padding) const;
  TopRightBottomLeft Paddings() const;
  // An error for a group without children.
  PanelElement PushChildrenToTheRight() const;

 private:
  engine::Ref<engine::SceneObject> node;
};

PanelElement H1(std::string_view text = {});
PanelElement H2(std::string_view text = {});
PanelElement H3(std::string_view text = {});
// Its node has an engine::Toggle.
PanelElement LeftToggle(std::string_view text = {});
PanelElement Group(Orientation orientation, const std::vector<PanelElement>& children = {});
inline PanelElement HGroup(const std::vector<PanelElement>& children = {}) {
  return Group(Orientation::Horizontal, children);
}
inline PanelElement VGroup(const std::vector<PanelElement>& children = {}) {
  return Group(Orientation::Vertical, children);
}
PanelElement FlexibleSpace();

}  // namespace engine_support
