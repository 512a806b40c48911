#pragma once

#include <optional>
#include <vector>

#include "base/enum.h"
#include "engine/core/component.h"
#include "engine/math/shapes.h"

namespace engine {

class UiTransform;

ENUM(Align, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// 0,0 for the lower left to 1,1 for the upper right.
Vec2 SharesOf(Align align);

// A component that knows how large it is when its rectangle has a side of 0, as a label does.
class ISizeSource : public virtual base::Object {
 public:
  // `given` has 0 for the sides that are open.
  virtual Vec2 SizeWithin(Vec2 given) = 0;
};

// Tells the group above how to treat this node.
// Fields: ignore, min, preferred (in place of its size; 0 for no wish), flexible (its share of the
// room that a row or column has to spare).
class LayoutElement : public Component {
 public:
  static void Describe(base::Describing<LayoutElement>& type);

  bool IsIgnored() const { return ignore; }
  void SetIgnored(bool value);
  Vec2 MinSize() const { return min; }
  Vec2 PreferredSize() const { return preferred; }
  float Flexible() const { return flexible; }
  void SetFlexible(float value);

 protected:
  void OnFieldsChanged() override;

 private:
  bool ignore = false;
  Vec2 min{};
  Vec2 preferred{};
  float flexible = 0;
};

// Places its active children. A side of its own rectangle that is 0 follows the content for good.
// Changes are worked off at the end of the frame. Fields: spacing, padding (x, y), align.
class LayoutGroup : public Component {
 public:
  static void Describe(base::Describing<LayoutGroup>& type);
  // Marks the groups that care about this object's size.
  static void MarkAround(const SceneObject& object);
  static void RebuildMarked();
  // Every group on and below the object, inactive ones too, inside the call.
  static void RebuildBelow(const SceneObject& object);

  void MarkDirty() { dirty = true; }
  void RebuildNow();
  void SetSpacing(float value);
  void SetPadding(Vec2 value);
  void SetAlign(Align value);

 protected:
  // A child and the room that it takes, from the lower left corner of the content.
  struct Slot {
    UiTransform* place;
    Rect box;
    float flexible;
  };

  // `room` is what lies inside the padding, with 0 for a side that follows the content.
  virtual Vec2 Arrange(std::vector<Slot>& slots, Vec2 room) = 0;
  // Gives a child a size on the sides that are not 0, and answers how large it then is.
  static Vec2 Measure(UiTransform& place, Vec2 imposed);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnChildrenChanged() override { MarkDirty(); }
  void OnFieldsChanged() override { MarkDirty(); }

  float spacing = 0;
  Align align = Align::Center;

 private:
  std::vector<Slot> Slots() const;

  Vec2 padding{};
  std::optional<glm::bvec2> follows;
  Vec2 builtSize{};
  bool dirty = true;
};

// What rows and columns share. Fields: stretch (children fill it crosswise), reverse.
class LineLayout : public LayoutGroup {
 public:
  static void Describe(base::Describing<LineLayout>& type);

 protected:
  explicit LineLayout(int axis) : axis(axis) {}
  Vec2 Arrange(std::vector<Slot>& slots, Vec2 room) override;

 private:
  void Size(std::vector<Slot>& slots, Vec2 room) const;

  int axis;
  bool stretch = false;
  bool reverse = false;
};

// From left to right.
class Row : public LineLayout {
 public:
  Row() : LineLayout(0) {}
};

// From top to bottom.
class Column : public LineLayout {
 public:
  Column() : LineLayout(1) {}
};

// Row by row; `align` also places a last row that isn't full.
// Fields: columns (0: as many as fit), cell (0: as the largest child).
class Grid : public LayoutGroup {
 public:
  static void Describe(base::Describing<Grid>& type);

  int Columns() const { return columns; }
  void SetColumns(int value);

 protected:
  Vec2 Arrange(std::vector<Slot>& slots, Vec2 room) override;

 private:
  int columns = 0;
  Vec2 cell{};
};

}  // namespace engine
