#pragma once

namespace engine {

// While nothing happens that has an end, the window shows fewer frames, and the machine rests. What turns or breathes
// for ever doesn't disturb it.
struct Rest {
  // For this frame, or for so many seconds more.
  static void Disturb(float seconds = 0);
  static bool IsDisturbed();

  // By how much this frame came later than it could have.
  static float LastSeconds();
  static void SetLast(float seconds);
};

}  // namespace engine
