/*
 * Lays out the widgets of one home panel and keeps the layout current. Add wraps each widget in a
 * holder and files it in a slot ordered by place. Each late update compares the room and the shown
 * widgets with the last arrangement, and on a difference Arrange works out new spots and MoveTo
 * animates the holders. Settle takes the same path without motion.
 */
#include "home/widget_panel.h"

#include <algorithm>

#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine_support/resources/resources.h"

namespace home {
namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Tweens;
using engine::UiTransform;
using engine::Vec2;

// A dish with its tag and its badge, and some air.
constexpr Vec2 cell{199, 194};
constexpr float usualScale = 0.885f;
constexpr float leastScale = 0.3f;
constexpr int usualRows = 4;
constexpr float slideSeconds = 0.28f;

struct Grid {
  int rows;
  float scale;
};

// Columns are added first, then rows if the window is high enough, and only then do the buttons shrink.
Grid GridFor(int count, Vec2 room) {
  // Takes the largest scale at which the grid holds every widget. In a room of 400 by 800, five
  // widgets fit at 0.885 in 2 columns of 4 rows. Nine do not, so the scale falls to about 0.82,
  // where 5 rows fit.
  for (float scale = usualScale; scale > leastScale; scale -= 0.005f) {
    const auto columns = static_cast<int>(room.x / (cell.x * scale));
    const auto rows = static_cast<int>(room.y / (cell.y * scale));
    // An empty panel still asks for one cell. This also turns away a scale with zero columns
    // before the division below.
    if (columns * rows < std::max(count, 1)) continue;
    return {std::max(std::min(rows, usualRows), (count + columns - 1) / columns), scale};
  }
  // Nothing fitted, so all go into one column at the least scale, even if it runs out of the room.
  return {std::max(count, 1), leastScale};
}

Vec2 SizeOf(const SceneObject& widget) {
  const UiTransform* place = UiTransform::TryOf(widget);
  return place ? place->Size() : Vec2{};
}

}  // namespace

DESCRIBE(WidgetPanel) {
  type.FIELD(panel).FIELD(arrangement).FIELD(fromRight).FIELD(spacing).FIELD(above);
}
COMPONENT(WidgetPanel);

// An active widget whose children are all inactive has nothing to show and gets no spot. A null or
// destroyed one counts as not shown.
bool WidgetPanel::IsShown(const Ref<SceneObject>& widget) {
  return widget && widget->IsActive() &&
         std::ranges::any_of(widget->Children(), [](const Ref<SceneObject>& child) { return child->IsActive(); });
}

Ref<SceneObject> WidgetPanel::Add(kit::HomePlace place, const Ref<SceneObject>& prototype) {
  const Ref<SceneObject> holder = SceneObject::Create(base::TextOf(place) + "Place", &Owner());
  const Ref<UiTransform> box = holder->Add<UiTransform>();
  box->SetAnchoredPosition({});
  if (arrangement == Arrangement::Stack) box->SetInset({});
  const Ref<SceneObject> widget = engine_support::InstantiateChild(*holder, prototype);
  // Keeps the slots sorted by place, with a newcomer after those of the same place. The layout
  // follows this order, not the order in which features were added.
  slots.insert(std::ranges::upper_bound(slots, place, {}, &Slot::place), Slot{place, holder, widget});
  return widget;
}

// A shown widget wins over a hidden one of the same place. Otherwise the first hidden one is
// returned, or null if the place is empty.
Ref<SceneObject> WidgetPanel::WidgetAt(kit::HomePlace place) const {
  Ref<SceneObject> hidden;
  for (const Slot& slot : slots) {
    if (slot.place != place) continue;
    if (IsShown(slot.widget)) return slot.widget;
    if (!hidden) hidden = slot.widget;
  }
  return hidden;
}

std::vector<Ref<SceneObject>> WidgetPanel::Shown() const {
  std::vector<Ref<SceneObject>> shown;
  for (const Slot& slot : slots) {
    if (IsShown(slot.widget)) shown.push_back(slot.widget);
  }
  return shown;
}

void WidgetPanel::Settle() {
  Arrange(false);
}

void WidgetPanel::OnLateUpdate(float) {
  // A destroyed widget counts as a change too, so that Arrange gets to remove its slot.
  const auto hasChanged = [](const Slot& slot) { return !slot.widget || slot.isShown != IsShown(slot.widget); };
  if (Room() != arrangedRoom || std::ranges::any_of(slots, hasChanged)) Arrange(true);
}

void WidgetPanel::DropDestroyed() {
  // The holders go first, since erasing the slots drops the references needed to destroy them.
  for (const Slot& slot : slots) {
    if (!slot.widget) slot.holder->Destroy();
  }
  std::erase_if(slots, [](const Slot& slot) { return !slot.widget; });
}

Vec2 WidgetPanel::Room() const {
  const float taken = above && !above->Shown().empty() ? UiTransform::Of(*above).Size().y : 0;
  return UiTransform::Of(*this).Size() - Vec2(0, taken);
}

// From the panel's middle, for the shown widgets in their order.
std::vector<WidgetPanel::Spot> WidgetPanel::Spots() const {
  const std::vector<Ref<SceneObject>> shown = Shown();
  const Vec2 size = UiTransform::Of(*this).Size();
  const Vec2 room = Room();
  // Positions are worked out from the left edge, and this sign mirrors them for a panel that fills
  // from the right.
  const float inwards = fromRight ? -1 : 1;
  const Grid grid = GridFor(static_cast<int>(shown.size()), room);

  std::vector<Spot> spots;
  float filled = 0;
  for (const Ref<SceneObject>& widget : shown) {
    if (arrangement == Arrangement::Line) {
      const float width = SizeOf(*widget).x;
      // In a panel 500 wide with spacing 44, two widgets of width 100 get their centres at -200
      // and -56, or at 200 and 56 from the right.
      spots.push_back({{inwards * (filled + (width - size.x) / 2), 0}, 1});
      filled += width + spacing;
    } else {
      const auto index = static_cast<int>(spots.size());
      // Integer division gives the column and the remainder the row: with 4 rows, index 5 is
      // column 1, row 1. The half moves the point to the cell's centre.
      const Vec2 offset = (Vec2(index / grid.rows, index % grid.rows) + 0.5f) * cell * grid.scale;
      // A widget twice as wide as a cell is drawn at half the grid's scale. The floor of 1 keeps
      // small widgets from being enlarged.
      const float oversize = std::max({1.f, SizeOf(*widget).x / cell.x, SizeOf(*widget).y / cell.y});
      spots.push_back({{inwards * (offset.x - size.x / 2), room.y - size.y / 2 - offset.y}, grid.scale / oversize});
    }
  }
  return spots;
}

void WidgetPanel::Arrange(bool slides) {
  DropDestroyed();
  // Remembered for OnLateUpdate, which would otherwise arrange again every frame.
  arrangedRoom = Room();
  const std::vector<Spot> spots = Spots();
  if (const auto element = Get<engine::LayoutElement>()) element->SetIgnored(spots.empty());

  // Spots holds one entry for each shown widget in slot order, so the iterator may advance only on
  // shown slots.
  auto spot = spots.begin();
  for (Slot& slot : slots) {
    const bool isShown = IsShown(slot.widget);
    if (isShown && arrangement != Arrangement::Stack) MoveTo(slot, *spot++, slides);
    // Stored after MoveTo, which still needs the old value to recognize a newcomer.
    slot.isShown = isShown;
  }
}

void WidgetPanel::MoveTo(Slot& slot, Spot spot, bool slides) {
  UiTransform& holder = UiTransform::Of(*slot.holder);
  // An earlier slide would go on writing to the same holder.
  slot.motion.Kill();
  // A newcomer appears at its spot and grows from zero, while a widget already shown slides on
  // from where it is. Without sliding, both position and scale are final at once.
  if (!slides || !slot.isShown) {
    holder.SetAnchoredPosition(spot.at);
    holder.SetLocalScale(slides ? 0 : spot.scale);
  }
  if (!slides) return;
  slot.motion = Tweens::Sequence()
                    .Append(Tweens::MoveAnchored(holder, spot.at, slideSeconds).Ease(engine::Easing::OutCubic))
                    .Join(Tweens::Scale(holder, spot.scale, slideSeconds).Ease(engine::Easing::OutBack))
                    .Bind(slot.holder);
}

}  // namespace home
