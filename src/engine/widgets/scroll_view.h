#pragma once

#include <optional>

#include "base/signal.h"
#include "engine/drawing/visual.h"
#include "engine/input/ui_events.h"

namespace engine {

class UiTransform;

// A window onto the node "Content", which is dragged, flung, or moved by the wheel. It clips by itself.
//   List  size=800,500  +ScrollView
//     Content  anchor=0.5,1 pivot=0.5,1  +Column spacing=16
// It stands still under a finger, and takes no tap on what lies in it while it is faster than `fastestTap`.
// Fields: content, horizontal, vertical (the default), elastic, inertia, clips, fastestTap.
class ScrollView : public Visual, public IPointerHandler {
 public:
  static void Describe(base::Describing<ScrollView>& type);

  // With the new position.
  base::Signal<Vec2> Scrolled;
  UiTransform& Content() const;
  UiTransform& Viewport() const;
  // 0,0 shows the content's lower left corner and 1,1 its upper right.
  Vec2 Position() const;
  void SetPosition(Vec2 value);
  void SetHorizontalPosition(float value) { SetPositionOn(0, value); }
  void SetVerticalPosition(float value) { SetPositionOn(1, value); }
  // Units a second.
  Vec2 Velocity() const { return velocity; }
  void SetVelocity(Vec2 value);
  void StopMovement() { SetVelocity({}); }
  void SetAxes(bool isHorizontal, bool isVertical);
  bool IsDragged() const { return grip.has_value(); }
  // Too fast for a tap on what lies in it.
  bool IsFast() const;
  // Under the finger that has just come down. True if that was only meant to catch it.
  bool StandStill();

  bool TakesPresses() const override { return false; }
  bool TakesDrags(Vec2 direction) const override;
  void OnPointer(const PointerEvent& event) override;
  std::optional<Rect> TouchBox() const override;
  void Enclose(Staging& staging) override;

 protected:
  void OnLateUpdate(float seconds) override;
  void OnDisabled() override;

 private:
  // Between which anchored positions the content fills the window.
  struct Range {
    Vec2 lowest;
    Vec2 highest;
  };

  Range Limits() const;
  Vec2 Axes() const { return Vec2(horizontal, vertical); }
  void SetPositionOn(int axis, float value);
  void DragTo(Vec2 wanted);
  void Glide(float seconds);

  Ref<UiTransform> content;
  bool horizontal = false;
  bool vertical = true;
  bool elastic = true;
  bool inertia = true;
  bool clips = true;
  float fastestTap = 50;
  Vec2 velocity{};
  Vec2 wheelRest{};
  Vec2 lastPlace{};
  // Of the last frame, whatever has moved it.
  Vec2 pace{};
  // A finger rests on it.
  bool isHeld = false;
  // From the finger to the content, while it is dragged.
  std::optional<Vec2> grip;
};

}  // namespace engine
