#pragma once

#include "base/signal.h"
#include "engine/widgets/control.h"
#include "engine/widgets/image.h"

namespace engine {

class UiTransform;

// A value along its rectangle, from left to right. The image `fill` is shown up to the value, and the
// `knob` rides on its end. Fields: value, min, max, wholeNumbers, fill, knob, interactable.
class Slider : public Control {
 public:
  static void Describe(base::Describing<Slider>& type);

  // Also when code sets the value.
  base::Signal<float> Changed;
  float Value() const { return value; }
  void SetValue(float newValue, bool raise = true);
  float Min() const { return min; }
  float Max() const { return max; }
  void SetRange(float newMin, float newMax);
  // The value from 0 to 1.
  float Share() const { return InverseLerp(min, max, value); }
  void SetShare(float share) { SetValue(Lerp(min, max, share)); }

  bool TakesDrags(Vec2 direction) const override;
  void OnPointer(const PointerEvent& event) override;

 protected:
  void Show() override;

 private:
  float value = 0;
  float min = 0;
  float max = 1;
  bool wholeNumbers = false;
  OptionalRef<Image> fill;
  OptionalRef<UiTransform> knob;
};

// A slider that only shows.
class ProgressBar : public Slider {
 public:
  bool TakesPresses() const override { return false; }
  bool TakesDrags(Vec2 /*direction*/) const override { return false; }
  std::optional<Rect> TouchBox() const override { return std::nullopt; }
};

}  // namespace engine
