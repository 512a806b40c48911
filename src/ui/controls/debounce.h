#pragma once

#include <optional>

#include "engine/core/time.h"

namespace ui {

// Lets one thing through, and then none for a span of real time.
class Debounce {
 public:
  explicit Debounce(int milliseconds) : seconds(milliseconds / 1000.0) {}

  // A yes begins the span anew; a no does not.
  bool IsReady() {
    const double now = engine::Time::ExactRealNow();
    if (lastAccepted && now - *lastAccepted < seconds) return false;
    lastAccepted = now;
    return true;
  }
  void Reset() { lastAccepted.reset(); }

 private:
  double seconds;
  std::optional<double> lastAccepted;
};

}  // namespace ui
