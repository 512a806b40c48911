#include "ui/controls/scrollable_list_view.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/tween.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "engine/widgets/scroll_view.h"
#include "telemetry/gui_ids.h"
#include "ui/controls/debounce.h"

namespace ui {
namespace {

Debounce scrollDebouncer(2000);

const engine::ResetHook forgetScrolling([] { scrollDebouncer.Reset(); });

// The lower limit wins where the two cross.
float Limit(float value, float lowest, float highest) {
  return value < lowest ? lowest : std::min(value, highest);
}

}  // namespace

DESCRIBE(ScrollableListView) {
  type.From<ListView>().FIELD(scrollRect).FIELD(guiPlace);
}
COMPONENT(ScrollableListView);

bool ScrollableListView::IsMoving() const {
  return scrollRect && scrollRect->IsFast();
}

const ScrollableListView::Anchors& ScrollableListView::CalculateAnchors() {
  if (anchors) return *anchors;
  engine::LayoutGroup::RebuildBelow(Owner());
  const engine::Vec2 at = scrollRect->Content().AnchoredPosition();
  const engine::Vec2 range = glm::max(scrollRect->Content().Size() - scrollRect->Viewport().Size(), engine::Vec2(0));
  const bool isVertical = std::abs(at.y) + range.y > std::abs(at.x) + range.x;
  return anchors.emplace(isVertical ? Anchors{true, at.y, range.y} : Anchors{false, at.x, range.x});
}

void ScrollableListView::RecalculateAnchors() {
  anchors.reset();
  CalculateAnchors();
}

void ScrollableListView::UpdateRange() {
  const float top = anchors ? anchors->top : 0;
  RecalculateAnchors();
  anchors->top = top;
}

void ScrollableListView::ScrollToAnchor(engine::Vec2 goal, bool animate) {
  engine::UiTransform& content = scrollRect->Content();
  engine::Tweens::KillOf(content);
  scrollRect->StopMovement();
  if (animate) {
    engine::Tweens::MoveAnchored(content, goal, ScrollAnimationDuration);
  } else {
    content.SetAnchoredPosition(goal);
  }
}

void ScrollableListView::ScrollToFirstElement(bool animate) {
  ScrollToAnchor({0, 0}, animate);
}

void ScrollableListView::ScrollToLastElement(bool animate) {
  const Anchors& range = CalculateAnchors();
  ScrollToAnchor(range.isVertical ? engine::Vec2(0, range.bottom) : engine::Vec2(-range.bottom, 0), animate);
}

void ScrollableListView::ScrollToItem(int index, bool animate) {
  if (index < 0 || ActiveViews().empty()) return ScrollToFirstElement(animate);
  if (static_cast<size_t>(index) >= ActiveViews().size()) return ScrollToLastElement(animate);
  const Anchors& range = CalculateAnchors();
  const engine::UiTransform& row = engine::UiTransform::Of(*ActiveViews()[static_cast<size_t>(index)]);
  const engine::Vec2 at(row.LocalPosition());
  if (range.isVertical) {
    const float centred = -scrollRect->Viewport().Size().y / 2 - at.y;
    ScrollToAnchor({0, Limit(centred, range.top, range.bottom)}, animate);
  } else {
    const float leftmost = 1 - (at.x + row.Box().x);
    ScrollToAnchor({Limit(leftmost, -range.bottom, range.top), 0}, animate);
  }
}

void ScrollableListView::SelectItem(int index) {
  ActiveViews().at(static_cast<size_t>(index))->Select(true);
}

int ScrollableListView::GetCenteredItem() {
  const auto count = std::ranges::count_if(ActiveViews(), [](const auto& row) { return row->IsEnabled(); });
  if (count == 0) return 0;
  const Anchors& range = CalculateAnchors();
  const float step = (range.bottom - range.top) / static_cast<float>(count);
  if (step == 0) return 0;
  const engine::Vec2 at = scrollRect->Content().AnchoredPosition();
  return static_cast<int>(std::clamp((range.isVertical ? at.y : -at.x) / step, 0.0f, static_cast<float>(count - 1)));
}

bool ScrollableListView::TakesDrags(engine::Vec2 direction) const {
  return scrollRect->TakesDrags(direction);
}

void ScrollableListView::OnPointer(const engine::PointerEvent& event) {
  if (event.kind == engine::PointerEvent::Drag) OnDrag(event);
  if (event.kind == engine::PointerEvent::Wheel) OnScroll(event);
}

void ScrollableListView::OnDrag(const engine::PointerEvent&) {
  Dragging.Emit();
  TrackScrolling();
}

void ScrollableListView::OnScroll(const engine::PointerEvent&) {
  Scrolling.Emit();
  TrackScrolling();
}

void ScrollableListView::TrackScrolling() const {
  if (guiPlace != telemetry::GuiPlace::NoTracking && scrollDebouncer.IsReady()) {
    Services::EventBus().Publish(UiScrollEvent{guiPlace});
  }
}

void ScrollableListView::OnUpdate(float) {
  if (Moving.HasListeners() && glm::length(scrollRect->Velocity()) > 0.1f) Moving.Emit();
}

}  // namespace ui
