#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_object.h"
#include "engine/math/vectors.h"

namespace engine {

class Camera;
class Canvas;

struct PointerEvent {
  // Exit and Enter: the finger, still down, leaves what it pressed, and comes back.
  enum Kind { Down, Up, Click, DragBegin, Drag, DragEnd, Wheel, Exit, Enter };

  Kind kind = Down;
  Vec2 position{};
  // Where the finger went down.
  Vec2 pressed{};
  // Since the last frame; for the wheel, its notches.
  Vec2 delta{};
  int finger = -1;
  // Through which the pressed thing is seen; absent for an overlay.
  Ref<Camera> camera = {};
  // What was hit, which may lie below the handler.
  Ref<SceneObject> hit = {};
};

// A component that wants touches. They go from what was hit upwards to the first object that takes
// them, presses and drags apart; a drag that another object takes ends the press without a click.
// A box collider in the scene gets them too, when no canvas lies over it.
class IPointerHandler : public virtual base::Object {
 public:
  // Down, Up, Click, Exit and Enter.
  virtual bool TakesPresses() const { return true; }
  // The three kinds of drag, for one that sets out in this direction, and the wheel.
  virtual bool TakesDrags(Vec2 /*direction*/) const { return false; }
  virtual void OnPointer(const PointerEvent& event) = 0;
};

// Takes whoever taps on and on, whatever they have pressed before, but not a double click: for "Tap to continue", and
// for what hurries a show. It stands on the node of the button, if there is one. While it is off, nothing answers a tap
// there. Field: clear (what lies below is seen, and is what one taps on).
class TapArea final : public Component, public IPointerHandler {
 public:
  static void Describe(base::Describing<TapArea>& type);

  bool IsClear() const { return clear; }
  void OnPointer(const PointerEvent& /*event*/) override {}

 private:
  bool clear = false;
};

// For what costs something, leads away or can't be taken back, and asks nobody again: when that has come up under a
// tapping finger, it waits until the finger has rested. It stands on the node of a button, or above several.
// Field: unasked (it comes up by itself, and so waits even if nothing has answered the taps).
class ForARestedFinger final : public Component {
 public:
  static void Describe(base::Describing<ForARestedFinger>& type);

  bool IsUnasked() const { return unasked; }

 private:
  bool unasked = false;
};

struct UiEvents {
  // Off, no event is sent and nothing is hit.
  static bool IsOn();
  static void SetOn(bool on);
  // What takes presses and was pressed last; absent after a press on anything else.
  static Ref<SceneObject> Selected();
  static void Select(Ref<SceneObject> object);

  // Taps on one spot with less than half a second between them are a series, such as a double click. What comes up
  // under the finger meanwhile is pressed only by whoever has tapped on it for a second. This says whether the latest
  // tap has gone astray so.
  static bool HasStrayed();
  // Whoever has begun the series means this by it, too, though it comes up only now; not so whoever has gone on with
  // something new in between.
  static void GoOnWith(const Ref<SceneObject>& object);
  // The latest tap was for what has no pointer handler, such as a card or a lesson's text, and has changed the screen.
  static void NoteAnAnswer();
  // What was pressed is now something new, though it is the same button: for one that turns pages.
  static void BeginAnew();

  // Both look at canvases only.
  static bool IsOver(Vec2 screenPoint);
  // The topmost first.
  static std::vector<Ref<SceneObject>> HitsAt(Vec2 screenPoint, const Canvas* only = nullptr);
  // The object that a press there would go to.
  static Ref<SceneObject> PressTargetAt(Vec2 screenPoint);
};

}  // namespace engine
