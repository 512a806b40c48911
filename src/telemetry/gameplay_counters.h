#pragma once
// Runs of bad and of good luck in one game, for the event of its end.

#include <algorithm>
#include <cstdint>

namespace telemetry {

// The longest run of draws that brought nothing to play.
class LongestNoLuckDrawCounter {
 public:
  void IncreaseCount() { ++noLuckDrawCount; }
  void DecreaseCount() { noLuckDrawCount = std::max(noLuckDrawCount - 1, 0); }
  // The last draw has brought a card to play, and so doesn't count.
  void CalculateLongestNoLuckDraw() {
    DecreaseCount();
    longest = std::max(longest, noLuckDrawCount);
    noLuckDrawCount = 0;
  }

  // Of the runs that were closed.
  int32_t LongestNoLuckDrawCount() const { return longest; }

 private:
  int32_t noLuckDrawCount = 0;
  int32_t longest = 0;
};

// The most streaks between two draws.
class MostStreaksInARowCounter {
 public:
  void IncreaseCount() { most = std::max(most, ++numStreaksInARow); }
  void ResetCount() { numStreaksInARow = 0; }

  int32_t GetMostStreaksInARowCount() const { return most; }

 private:
  int32_t numStreaksInARow = 0;
  int32_t most = 0;
};

}  // namespace telemetry
