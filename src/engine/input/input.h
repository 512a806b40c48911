#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/vectors.h"

namespace engine {

// What the window, or a test, reports. Places are pixels from the lower left corner.
struct RawEvent {
  enum Kind { Down, Move, Up, Wheel, KeyDown, KeyUp, Text };

  Kind kind = Move;
  Vec2 position{};
  // Notches; up and right are positive.
  Vec2 wheel{};
  // A key's name, or what was typed.
  std::string text = {};
  // Only in Input::Typed(): whether this key went down with Ctrl, and without Alt: both are AltGr.
  bool withControl = false;
};

struct Touch {
  enum Phase { Began, Moved, Stationary, Ended, Canceled };

  Phase phase = Began;
  int finger = 0;
  Vec2 position{};
};

// Where a finger has gone down, and when it went up again, by `Time::ExactSeenNow`. While it is down, that is now.
struct Press {
  Vec2 position{};
  double time = 0;
};

// The pointer and the keys as they are, under every blocker and lock. There is one finger, and the
// mouse is it. "Went" holds for one whole frame.
struct Input {
  static bool WentDown();
  static bool IsDown();
  static bool WentUp();
  static Vec2 Position();
  static Vec2 Wheel();
  // The finger, from the frame in which it goes down to that in which it goes up.
  static std::span<const Touch> Touches();
  // As many as anybody makes in a second and more; the newest last.
  static std::span<const Press> LatestPresses();

  // Names as on a Latin keyboard: "A", "F1", "Escape", "Return", "Space", "Left", "Left Shift".
  static bool KeyWentDown(std::string_view key);
  static bool IsKeyDown(std::string_view key);
  // This frame's key presses, with repeats, and typed texts, in their order.
  static std::span<const RawEvent> Typed();

  // Takes effect in the next frame. A press and its release never fall into the same one.
  static void Feed(RawEvent event);
};

}  // namespace engine
