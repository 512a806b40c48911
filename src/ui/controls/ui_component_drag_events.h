#pragma once

#include "base/signal.h"
#include "engine/core/component.h"
#include "engine/input/ui_events.h"

namespace ui {

// Tells when a drag of its object, such as a slider, begins and ends.
class UiComponentDragEvents final : public engine::Component, public engine::IPointerHandler {
 public:
  base::Signal<> DragStarted;
  base::Signal<> DragEnded;

  bool TakesPresses() const override { return false; }
  bool TakesDrags(engine::Vec2 /*direction*/) const override { return true; }
  void OnPointer(const engine::PointerEvent& event) override;
};

}  // namespace ui
