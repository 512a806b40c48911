#include "engine/widgets/slider.h"

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"

namespace engine {

COMPONENT(Slider);
COMPONENT(ProgressBar);

DESCRIBE(Slider) {
  type.From<Control>().FIELD(value).FIELD(min).FIELD(max).FIELD(wholeNumbers).FIELD(fill).FIELD(knob);
}

void Slider::SetValue(float newValue, bool raise) {
  newValue = std::max(min, std::min(wholeNumbers ? std::nearbyint(newValue) : newValue, max));
  const bool changes = std::exchange(value, newValue) != newValue;
  Show();
  if (changes && raise) {
    Changed.Emit(newValue);
  }
}

void Slider::SetRange(float newMin, float newMax) {
  min = newMin;
  max = newMax;
  SetValue(value);
}

bool Slider::TakesDrags(Vec2 /*direction*/) const {
  return IsInteractable();
}

void Slider::OnPointer(const PointerEvent& event) {
  if ((event.kind != PointerEvent::Down && event.kind != PointerEvent::Drag) || !IsUsable()) {
    return;
  }
  const UiTransform& place = UiTransform::Of(*this);
  if (const auto point = place.LocalPointUnder(event.position, event.camera.Get())) {
    SetShare(InverseLerp(place.Box().x, place.Box().Max().x, point->x));
  }
}

void Slider::Show() {
  if (fill) {
    fill->SetFill(Share());
  }
  if (knob) {
    knob->SetAnchor({Share(), 0.5f});
  }
}

}  // namespace engine
