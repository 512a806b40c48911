#pragma once

#include <vector>

#include "base/signal.h"
#include "engine/core/component.h"
#include "engine/input/ui_events.h"

namespace engine {
class Image;
class Label;
class UiTransform;
}  // namespace engine

namespace devtools {

// A wheel of numbers, as on a combination lock. It spins on after a flick, wraps round, and at rest shows one line.
class NumberPickerController final : public engine::Component, public engine::IPointerHandler {
 public:
  static void Describe(base::Describing<NumberPickerController>& type);

  base::Signal<int32_t> OnValueChanged;
  base::Signal<int32_t> OnSettled;

  int32_t Value() const { return currentValue; }
  // It stops the wheel.
  void SetValueWithoutNotify(int32_t value);
  int32_t WrapValue(int32_t value) const;
  bool IsActive() const;

  bool TakesDrags(engine::Vec2) const override { return true; }
  void OnPointer(const engine::PointerEvent& event) override;

 protected:
  void OnCreated() override;
  void OnUpdate(float seconds) override;

 private:
  void SetCurrentValue(int32_t value);
  void OnDrag(const engine::PointerEvent& event);
  void OnWheel(float notches);
  void Glide(float seconds);
  void ConsumeScrollSteps();
  void Redraw();

  int32_t minValue = 0;
  int32_t maxValue = 9;
  float itemHeight = 50;
  int32_t visibleItemCount = 5;
  float snapSpeed = 10;
  // What is left of the velocity after a sixtieth of a second.
  float momentumDecay = 0.92f;
  float scrollWheelSensitivity = 3;
  float expandSpeed = 8;
  float collapseSpeed = 4;
  engine::Ref<engine::UiTransform> viewport;
  engine::Ref<engine::Image> background;
  // The highlight and the dividers, which fade with the background.
  std::vector<engine::Ref<engine::Image>> marks;
  engine::Ref<engine::Label> itemTemplate;

  std::vector<engine::Ref<engine::Label>> lines;
  int32_t currentValue = 0;
  // In lines, upwards.
  float scrollOffset = 0;
  float velocity = 0;
  float lastDragDelta = 0;
  float expandAmount = 0;
  bool isDragging = false;
  bool wasActive = false;
};

// A number with a wheel for each digit, the highest first. A digit wraps without carrying.
class NumberPickerGroupController final : public engine::Component {
 public:
  static void Describe(base::Describing<NumberPickerGroupController>& type);

  base::Signal<int32_t> OnValueChanged;
  base::Signal<int32_t> OnSettled;

  int32_t Value() const;
  int32_t MaxValue() const;
  // Within what the wheels can show.
  void SetValueWithoutNotify(int32_t value);

 protected:
  void OnCreated() override;

 private:
  std::vector<engine::Ref<NumberPickerController>> digitPickers;
};

}  // namespace devtools
