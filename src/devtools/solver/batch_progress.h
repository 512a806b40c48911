#pragma once

#include <deque>
#include <optional>
#include <string>

namespace devtools {

// Words how far a batch has come. Times are seconds since it began.
class BatchProgress {
 public:
  explicit BatchProgress(int total) : total(total) {}

  // A new text whenever another percent is done.
  std::optional<std::string> OnLevelCompleted(double elapsed);

 private:
  std::string Message(double elapsed) const;
  bool IsPaceVarying() const;
  double Progress() const { return static_cast<double>(completed) / total; }

  int total;
  int completed = 0;
  double lastShownProgress = 0;
  double lastCompletion = 0;
  std::deque<double> recentIntervals;
};

}  // namespace devtools
