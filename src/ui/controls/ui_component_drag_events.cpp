/*
 * Passes the beginning and end of a drag on as two signals; other pointer events emit nothing.
 */
#include "ui/controls/ui_component_drag_events.h"

#include "engine/core/registry.h"

namespace ui {

COMPONENT(UiComponentDragEvents);

void UiComponentDragEvents::OnPointer(const engine::PointerEvent& event) {
  if (event.kind == engine::PointerEvent::DragBegin) DragStarted.Emit();
  if (event.kind == engine::PointerEvent::DragEnd) DragEnded.Emit();
}

}  // namespace ui
