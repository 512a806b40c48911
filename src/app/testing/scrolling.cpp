/*
 * Brings a control into reach by feeding wheel events over its list, one notch at a time.
 */
#include "app/testing/scrolling.h"

#include "app/testing/screen_reader.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"

namespace app {

void ScrollTo(std::string_view list, std::string_view control) {
  constexpr int notchesEachWay = 150;
  const engine::Vec2 middle = engine::Finger::PointOn(*engine::SceneObject::FindNamed(list));
  engine::Finger::MoveTo(middle);
  // Notches 0 to 149 turn one way, 150 to 299 the other. If the control stays out of reach, the
  // loop just ends without an error.
  for (int notch = 0; notch < 2 * notchesEachWay && !ScreenReader::CanTap(control); ++notch) {
    const float direction = notch < notchesEachWay ? -1 : 1;
    engine::Input::Feed({.kind = engine::RawEvent::Wheel, .position = middle, .wheel = {direction, direction}});
    ScreenReader::Step(8);
  }
}

void ScrollToAndTap(std::string_view list, std::string_view control) {
  ScrollTo(list, control);
  ScreenReader::Tap(control);
}

}  // namespace app
