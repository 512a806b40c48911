/*
 * Turns drags, flicks and mouse wheel notches into a number on a wrapping wheel, and joins several
 * wheels into one decimal number. Pointer events change `scrollOffset` and `velocity`, both
 * measured in lines. OnUpdate carries the motion on, and each time the offset passes half a line
 * it is traded for a step of `currentValue`. OnValueChanged reports each new value on the way,
 * OnSettled the one where the wheel comes to rest. The group passes both on with the whole number,
 * while its silent setter lets an owner set the wheels without hearing back.
 */
#include "devtools/level_selector/number_picker.h"

#include <ranges>

#include "base/numbers.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/templates/template.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"

namespace devtools {

using engine::PointerEvent;
using engine::UiTransform;

DESCRIBE(NumberPickerController) {
  type.FIELD(minValue).FIELD(maxValue).FIELD(itemHeight).FIELD(visibleItemCount).FIELD(snapSpeed).FIELD(momentumDecay);
  type.FIELD(scrollWheelSensitivity).FIELD(expandSpeed).FIELD(collapseSpeed);
  type.FIELD(viewport).FIELD(background).FIELD(marks).FIELD(itemTemplate);
}
COMPONENT(NumberPickerController);

void NumberPickerController::OnCreated() {
  currentValue = WrapValue(currentValue);
  // Two lines more than are visible, so that one can slide in at either edge: 5 visible make 7
  // lines, from -3 to 3 around the middle.
  for (int32_t index = 0; index < visibleItemCount + 2; ++index) {
    lines.push_back(engine::Instantiate(itemTemplate, &viewport->Owner()));
    lines.back()->Owner().SetName("Item_" + std::to_string(index));
    lines.back()->Owner().SetActive(true);
  }
  Redraw();
}

int32_t NumberPickerController::WrapValue(int32_t value) const {
  const int32_t count = maxValue - minValue + 1;
  // The remainder of a negative number is negative in C++, hence the added count. With 0 to 9, 12
  // becomes 2 and -1 becomes 9.
  return ((value - minValue) % count + count) % count + minValue;
}

bool NumberPickerController::IsActive() const {
  return isDragging || std::abs(velocity) > 0.1f || std::abs(scrollOffset) > 0.01f;
}

void NumberPickerController::SetValueWithoutNotify(int32_t value) {
  scrollOffset = velocity = 0;
  // Otherwise the next update would take the sudden stop for the end of a spin and emit OnSettled.
  wasActive = false;
  currentValue = WrapValue(value);
  Redraw();
}

void NumberPickerController::SetCurrentValue(int32_t value) {
  // The value is stored before the event, so listeners that call Value() get the new one. A full
  // turn, such as 3 to 13 on ten digits, emits nothing.
  if (std::exchange(currentValue, WrapValue(value)) != WrapValue(value)) OnValueChanged.Emit(currentValue);
}

void NumberPickerController::OnPointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::DragBegin) {
    isDragging = true;
    velocity = lastDragDelta = 0;
    expandAmount = 1;
  } else if (event.kind == PointerEvent::Drag) {
    OnDrag(event);
  } else if (event.kind == PointerEvent::DragEnd) {
    isDragging = false;
    // Lines per second from the last drag: 0.1 of a line in a frame of 1/60 second gives 6. A
    // frame of no length gives no flick.
    velocity = engine::Time::UnscaledDelta() > 0 ? lastDragDelta / engine::Time::UnscaledDelta() : 0;
  } else if (event.kind == PointerEvent::Wheel) {
    OnWheel(event.delta.y);
  }
}

void NumberPickerController::OnDrag(const PointerEvent& event) {
  // Both ends of the movement are converted to the viewport's space, so the lines follow the
  // pointer at any canvas scale.
  const auto now = viewport->LocalPointUnder(event.position, event.camera.Get());
  const auto before = viewport->LocalPointUnder(event.position - event.delta, event.camera.Get());
  if (!now || !before) return;
  lastDragDelta = (now->y - before->y) / itemHeight;
  scrollOffset += lastDragDelta;
  ConsumeScrollSteps();
}

void NumberPickerController::OnWheel(float notches) {
  expandAmount = 1;
  const int32_t steps = base::RoundToInt(notches * scrollWheelSensitivity);
  if (steps == 0) return;
  SetCurrentValue(currentValue + steps);
  // The value jumps without any offset or velocity, so OnUpdate would see no motion to end. The
  // settling is reported here instead.
  OnSettled.Emit(currentValue);
}

void NumberPickerController::OnUpdate(float) {
  const float seconds = engine::Time::UnscaledDelta();
  const bool isActive = IsActive();
  expandAmount = std::clamp(expandAmount + (isActive ? expandSpeed : -collapseSpeed) * seconds, 0.0f, 1.0f);
  // Fires once, in the first update that finds the wheel at rest after motion. Glide below relies
  // on `wasActive` being already up to date.
  if (std::exchange(wasActive, isActive) && !isActive) OnSettled.Emit(currentValue);
  if (!isDragging) Glide(seconds);
  Redraw();
}

void NumberPickerController::Glide(float seconds) {
  // A last creeping would carry it out of its rest again, to settle twice.
  if (!wasActive) velocity = 0;
  if (std::abs(velocity) > 0.01f) {
    scrollOffset += velocity * seconds;
    // Scaled to sixtieths of a second, so the slowing doesn't depend on the frame rate: at 30
    // frames a second 0.92 is applied twice, leaving about 0.85.
    velocity *= std::pow(momentumDecay, seconds * 60);
    return ConsumeScrollSteps();
  }
  velocity = 0;
  // Draws the nearest line to the middle, by a sixth of the gap in a frame of 1/60 second at speed
  // 10. The clamp keeps a long frame from overshooting.
  scrollOffset *= 1 - std::clamp(seconds * snapSpeed, 0.0f, 1.0f);
  if (std::abs(scrollOffset) < 0.005f) scrollOffset = 0;
}

void NumberPickerController::ConsumeScrollSteps() {
  // Leaves the offset within half a line either way: 1.3 becomes one step and 0.3. Taking single
  // steps makes a fast spin report each value that it passes.
  while (std::abs(scrollOffset) > 0.5f) {
    const int32_t step = scrollOffset > 0 ? 1 : -1;
    scrollOffset -= static_cast<float>(step);
    SetCurrentValue(currentValue + step);
  }
}

void NumberPickerController::Redraw() {
  const auto visible = static_cast<float>(visibleItemCount);
  int32_t fromMiddle = -static_cast<int32_t>(lines.size() / 2);
  for (const auto& line : lines) {
    const float height = scrollOffset - static_cast<float>(fromMiddle);
    const float distance = std::abs(height) / (visible / 2 + 0.5f);
    const float nearness = 1 - std::min(distance, 1.0f);
    line->SetText(std::to_string(WrapValue(currentValue + fromMiddle)));
    // Folded, with an expandAmount of 0, the middle line is fully opaque and the others vanish.
    // Unfolded, each fades with its distance from the middle.
    line->SetAlpha(fromMiddle == 0 ? std::max(nearness, 1 - expandAmount) : nearness * expandAmount);
    line->SetFontSize(itemTemplate->FontSize() * (0.65f + 0.35f * std::max(1 - 0.7f * distance, 0.0f)));
    UiTransform::Of(*line).SetAnchoredPosition({0, height * itemHeight});
    ++fromMiddle;
  }
  UiTransform& drum = UiTransform::Of(*background);
  // Grows from one line to all visible ones: 50 to 250 with 5 lines of 50.
  drum.SetSize({drum.Size().x, itemHeight * (1 + (visible - 1) * expandAmount)});
  background->SetAlpha(expandAmount);
  for (const auto& mark : marks) mark->SetAlpha(expandAmount);
}

DESCRIBE(NumberPickerGroupController) {
  type.FIELD(digitPickers);
}
COMPONENT(NumberPickerGroupController);

void NumberPickerGroupController::OnCreated() {
  for (const auto& digit : digitPickers) {
    Own(digit->OnValueChanged.Subscribe([this](int32_t) { OnValueChanged.Emit(Value()); }));
    Own(digit->OnSettled.Subscribe([this](int32_t) { OnSettled.Emit(Value()); }));
  }
}

int32_t NumberPickerGroupController::Value() const {
  int32_t value = 0;
  // The highest digit comes first, so wheels at 0, 4 and 2 give 42.
  for (const auto& digit : digitPickers) value = value * 10 + digit->Value();
  return value;
}

int32_t NumberPickerGroupController::MaxValue() const {
  return static_cast<int32_t>(std::pow(10, digitPickers.size())) - 1;
}

void NumberPickerGroupController::SetValueWithoutNotify(int32_t value) {
  // Three wheels reach 999, so 1500 is shown as 999 and a negative number as 0.
  int32_t rest = std::clamp(value, 0, MaxValue());
  // From the last wheel, since the remainder gives the lowest digit first: 42 sets 2, then 4, then
  // 0. Leading wheels are thus cleared too.
  for (const auto& digit : digitPickers | std::views::reverse) {
    digit->SetValueWithoutNotify(rest % 10);
    rest /= 10;
  }
}

}  // namespace devtools
