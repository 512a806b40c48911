#pragma once

#include <functional>

#include "base/cancellation.h"
#include "base/task.h"

namespace engine {

// What a task awaits to let frames pass. A cancelled token ends the wait with a cancelled error.
struct Frames {
  static base::Task<> Next(base::CancelToken token = {});
  // After this frame's layout and drawing.
  static base::Task<> End(base::CancelToken token = {});
  // Scaled time; never ends in the frame in which it began.
  static base::Task<> Delay(float seconds, base::CancelToken token = {});
  static base::Task<> RealDelay(float seconds, base::CancelToken token = {});
  // Asked at once, and then in each frame.
  static base::Task<> Until(std::function<bool()> condition, base::CancelToken token = {});
};

}  // namespace engine
