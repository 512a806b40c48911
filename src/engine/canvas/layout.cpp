/*
 * Sizes and places the children of rows, columns and grids. Changes only mark a group; in the
 * layout phase `RebuildMarked` rebuilds marked or resized groups until nothing changes or the
 * passes run out. `RebuildNow` collects the slots, lets `Arrange` measure them and lay them out
 * from a zero corner, and then moves the result into the group's rectangle. `Measure` rebuilds
 * nested groups on the way, so inner sizes are known before outer ones.
 */
#include "engine/canvas/layout.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/drawing/roll.h"

namespace engine {
namespace {

// A group that grows marks the one above it, which may in turn stretch those below.
constexpr int mostPasses = 8;

const PhaseHook rebuildLayouts(Phase::Layout, &LayoutGroup::RebuildMarked);

// Zero or less means not set, for each axis on its own: (0, 40) over (100, 20) gives (100, 40).
Vec2 WhereSet(Vec2 wish, Vec2 otherwise) {
  return {wish.x > 0 ? wish.x : otherwise.x, wish.y > 0 ? wish.y : otherwise.y};
}

}  // namespace

COMPONENT(LayoutElement);
COMPONENT(Row);
COMPONENT(Column);
COMPONENT(Grid);

// The share of free space left of and below the content. Index 0 gives (0, 1), the top left; index
// 5 gives (1, 0.5), the middle of the right edge.
Vec2 SharesOf(Align align) {
  const int index = static_cast<int>(align);
  return Vec2(index % 3, 2 - index / 3) / 2.0f;
}

DESCRIBE(LayoutElement) {
  type.FIELD(ignore).FIELD(min).FIELD(preferred).FIELD(flexible);
}

void LayoutElement::SetIgnored(bool value) {
  ignore = value;
  OnFieldsChanged();
}

void LayoutElement::SetFlexible(float value) {
  flexible = value;
  OnFieldsChanged();
}

void LayoutElement::OnFieldsChanged() {
  LayoutGroup::MarkAround(Owner());
}

DESCRIBE(LayoutGroup) {
  type.FIELD(spacing).FIELD(padding).FIELD(align);
}

// Only a group on the direct parent is marked; groups further up notice when that one changes
// size.
void LayoutGroup::MarkAround(const SceneObject& object) {
  const Ref<SceneObject> parent = object.Parent();
  if (const Ref<LayoutGroup> group = parent ? parent->Get<LayoutGroup>() : nullptr) {
    group->MarkDirty();
  }
}

void LayoutGroup::RebuildMarked() {
  bool hasRebuilt = true;
  for (int pass = 0; hasRebuilt && pass < mostPasses; ++pass) {
    hasRebuilt = false;
    for (LayoutGroup* group : Roll<LayoutGroup>::Members()) {
      const UiTransform* place = UiTransform::TryOf(group->Owner());
      // The size is compared too, because a parent or canvas can resize a group without marking
      // it.
      if (place != nullptr && (group->dirty || place->Size() != group->builtSize)) {
        group->RebuildNow();
        hasRebuilt = true;
      }
    }
  }
}

// Works at once instead of in the layout phase, and whether or not a group is marked.
void LayoutGroup::RebuildBelow(const SceneObject& object) {
  for (const Ref<LayoutGroup>& group : object.Below<LayoutGroup>(Which::All)) {
    if (group->IsEnabled()) {
      group->RebuildNow();
    }
  }
}

void LayoutGroup::SetSpacing(float value) {
  spacing = value;
  MarkDirty();
}

void LayoutGroup::SetPadding(Vec2 value) {
  padding = value;
  MarkDirty();
}

void LayoutGroup::SetAlign(Align value) {
  align = value;
  MarkDirty();
}

void LayoutGroup::OnEnabled() {
  Roll<LayoutGroup>::Join(*this);
  // While off the roll it isn't rebuilt, so its children may have changed since.
  MarkDirty();
}

void LayoutGroup::OnDisabled() {
  Roll<LayoutGroup>::Leave(*this);
}

std::vector<LayoutGroup::Slot> LayoutGroup::Slots() const {
  std::vector<Slot> slots;
  for (const Ref<SceneObject>& child : Owner().Children()) {
    UiTransform* place = UiTransform::TryOf(*child);
    const Ref<LayoutElement> element = child->Get<LayoutElement>();
    if (place != nullptr && child->IsActive() && !(element && element->IsIgnored())) {
      slots.push_back({place, {}, element ? element->Flexible() : 0});
    }
  }
  return slots;
}

// Gives a child its size and returns the room it takes. An axis of `imposed` that is zero is left
// to the element's preferred size, and failing that to the child's own.
Vec2 LayoutGroup::Measure(UiTransform& place, Vec2 imposed) {
  const Ref<LayoutElement> element = place.Get<LayoutElement>();
  if (element) {
    imposed = WhereSet(imposed, element->PreferredSize());
  }
  if (imposed != Vec2(0)) {
    place.SetSize(WhereSet(imposed, place.Size()));
  }
  if (const Ref<LayoutGroup> group = place.Get<LayoutGroup>(); group && group->IsEnabled()) {
    if (group->follows) {
      // An axis sized from outside stops following its content for good; otherwise the rebuild
      // below would overwrite the imposed size.
      group->follows = glm::bvec2(group->follows->x && imposed.x == 0, group->follows->y && imposed.y == 0);
    }
    group->RebuildNow();
  }
  const Ref<ISizeSource> source = place.Get<ISizeSource>();
  const Vec2 size = source ? source->SizeWithin(place.Size()) : place.Size();
  return element ? glm::max(size, element->MinSize()) : size;
}

void LayoutGroup::RebuildNow() {
  UiTransform& own = UiTransform::Of(*this);
  // Decided once, on the first rebuild: an axis follows its content if its size is zero and its
  // anchors coincide. Later the size holds the content's result and could no longer tell.
  if (!follows) {
    const auto isOpen = [&](int axis) { return own.size[axis] == 0 && own.anchorMin[axis] == own.anchorMax[axis]; };
    follows = glm::bvec2(isOpen(0), isOpen(1));
  }
  std::vector<Slot> slots = Slots();
  // A following axis offers a room of zero, which `Arrange` takes as unlimited.
  const Vec2 content = Arrange(slots, glm::mix(own.Size() - 2.0f * padding, Vec2(0), *follows));
  own.SetSizeDelta(glm::mix(own.size, content + 2.0f * padding, *follows));
  const Rect box = own.Box();
  // Shares out what the content leaves free: 300 wide with a padding of 10 and 200 of content
  // leaves 80, so centred content moves 40 further in.
  const Vec2 corner = box.Min() + padding + (box.Size() - 2.0f * padding - content) * SharesOf(align);
  for (const Slot& slot : slots) {
    // `at` is where the pivot lies, counted from the child's anchor point.
    slot.place->at = corner + slot.box.Min() + slot.box.Size() * slot.place->pivot - slot.place->AnchorPoint();
  }
  // Taken after the group has resized itself, so that its own change doesn't cause another
  // rebuild.
  builtSize = own.Size();
  dirty = false;
}

DESCRIBE(LineLayout) {
  type.From<LayoutGroup>().FIELD(stretch).FIELD(reverse);
}

// Measures all children first, then gives the flexible ones what is left. With a room of 300, a
// spacing of 10, fixed children of 50 and 80 and one flexible, `spare` goes 310, 250, 160, 150,
// and 50 + 80 + 150 with two gaps fills 300.
void LineLayout::Size(std::vector<Slot>& slots, Vec2 room) const {
  Vec2 imposed{};
  imposed[1 - axis] = stretch ? room[1 - axis] : 0;
  // One spacing is added in advance because the loop takes one off for each child, though there is
  // one gap fewer.
  float spare = room[axis] + spacing;
  float shares = 0;
  for (Slot& slot : slots) {
    slot.box = Rect::Between({}, Measure(*slot.place, imposed));
    spare -= spacing + (slot.flexible > 0 ? 0 : slot.box.Size()[axis]);
    shares += slot.flexible;
  }
  for (Slot& slot : slots) {
    // In a line that follows its content there is nothing to share out, so flexible children keep
    // their measured size.
    if (slot.flexible > 0 && room[axis] > 0) {
      // At least 1, since zero would count as not imposed.
      imposed[axis] = std::max(1.0f, spare * slot.flexible / shares);
      slot.box = Rect::Between({}, Measure(*slot.place, imposed));
    }
  }
}

Vec2 LineLayout::Arrange(std::vector<Slot>& slots, Vec2 room) {
  Size(slots, room);
  // Places count upwards, so a column begins with its last child.
  if (reverse != (axis == 1)) {
    std::ranges::reverse(slots);
  }
  const int across = 1 - axis;
  Vec2 content{};
  for (const Slot& slot : slots) {
    content[across] = std::max(content[across], slot.box.Size()[across]);
  }
  for (Slot& slot : slots) {
    const Vec2 size = slot.box.Size();
    Vec2 corner = (content - size) * SharesOf(align);
    // Replaces the aligned value on the main axis: children follow one another there, with no gap
    // before the first.
    corner[axis] = content[axis] + (&slot == slots.data() ? 0 : spacing);
    slot.box = Rect::Between(corner, corner + size);
    content[axis] = corner[axis] + size[axis];
  }
  return content;
}

DESCRIBE(Grid) {
  type.From<LayoutGroup>().FIELD(columns).FIELD(cell);
}

void Grid::SetColumns(int value) {
  columns = value;
  MarkDirty();
}

Vec2 Grid::Arrange(std::vector<Slot>& slots, Vec2 room) {
  if (slots.empty()) {
    return {};
  }
  Vec2 size(1);
  for (const Slot& slot : slots) {
    // All cells share the largest measured size, so one big child widens the whole grid.
    size = glm::max(size, Measure(*slot.place, cell));
  }
  // At least 1, as the next lines divide by it.
  const Vec2 step = glm::max(size + spacing, 1.0f);
  const int count = static_cast<int>(slots.size());
  // The last cell needs no gap after it, hence the added spacing: 320 of room with cells of 100
  // and gaps of 10 gives 330 / 110 = 3. Without a set width all go in one row.
  const int fitting = room.x > 0 ? static_cast<int>((room.x + spacing) / step.x) : count;
  const int inRow = std::clamp(columns > 0 ? columns : fitting, 1, count);
  const int rows = (count + inRow - 1) / inRow;
  for (int i = 0; i < count; ++i) {
    const int row = i / inRow;
    // Empty cells in this row, above zero only in the last: 7 children in rows of 3 leave 2, and
    // centring moves that row by one cell.
    const auto missing = static_cast<float>(std::max(0, (row + 1) * inRow - count));
    // Rows count from the bottom, so the first child's row gets the highest place.
    const Vec2 corner = (Vec2(i % inRow, rows - 1 - row) + Vec2(missing * SharesOf(align).x, 0)) * step;
    slots[static_cast<size_t>(i)].box = Rect::Between(corner, corner + size);
  }
  // Takes off the gap after the last column and row.
  return Vec2(inRow, rows) * step - spacing;
}

}  // namespace engine
