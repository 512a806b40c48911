#pragma once

#include <vector>

namespace app {

// For figures. While it lives, each frame is timed from its input to its end. Without a window nobody asks what is to
// be drawn, so it asks, but has nothing rasterised.
class FrameTimer {
 public:
  FrameTimer();
  FrameTimer(const FrameTimer&) = delete;
  ~FrameTimer();

  // The slowest frame in a hundred.
  double SlowMilliseconds() const;

  bool isPaused = false;
  std::vector<double> milliseconds;
};

}  // namespace app
