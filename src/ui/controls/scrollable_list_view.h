#pragma once

#include <optional>

#include "base/signal.h"
#include "engine/input/ui_events.h"
#include "telemetry/gui_ids_fwd.h"
#include "ui/controls/list_view.h"

namespace engine {
class ScrollView;
}

namespace ui {

// A list was dragged or scrolled; at most one in two seconds, over all lists.
struct UiScrollEvent {
  telemetry::GuiPlace guiPlace;
};

// A list on the node of a scroll view, whose content hangs by its top or its left edge.
// Field: guiPlace, under which scrolling is tracked.
class ScrollableListView : public ListView, public engine::IPointerHandler {
 public:
  static constexpr float ScrollAnimationDuration = 0.8f;

  static void Describe(base::Describing<ScrollableListView>& type);

  base::Signal<> Dragging;
  base::Signal<> Scrolling;
  base::Signal<> Moving;

  bool IsMoving() const;
  void ScrollToFirstElement(bool animate);
  void ScrollToLastElement(bool animate);
  void ScrollToItem(int index, bool animate);
  // The range is measured once; call this after the content has changed its size.
  void RecalculateAnchors();
  void SelectItem(int index);
  int GetCenteredItem();

  bool TakesPresses() const override { return false; }
  bool TakesDrags(engine::Vec2 direction) const override;
  void OnPointer(const engine::PointerEvent& event) override;

 protected:
  virtual void OnDrag(const engine::PointerEvent& event);
  virtual void OnScroll(const engine::PointerEvent& event);
  void OnUpdate(float seconds) override;
  // After a change of the rows, or of what stands among them: the range keeps its start, however far it is scrolled.
  void UpdateRange();

 private:
  struct Anchors {
    bool isVertical = false;
    float top = 0;
    float bottom = 0;
  };

  const Anchors& CalculateAnchors();
  void ScrollToAnchor(engine::Vec2 goal, bool animate);
  void TrackScrolling() const;

  engine::Ref<engine::ScrollView> scrollRect;
  telemetry::GuiPlace guiPlace{};
  std::optional<Anchors> anchors;
};

}  // namespace ui
