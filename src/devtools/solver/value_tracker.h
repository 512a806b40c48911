/*
 * Folds a series of numbers into a sum, a mean, a sample variance and extremes, one value at a
 * time and without keeping the series.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace devtools {

// Running figures over a series of numbers. All extremes start at 0.
class ValueTracker {
 public:
  void Track(int32_t value) {
    sum += value;
    ++count;
    // Compares the sum with this value already in it: after 5 and then -8 the sums are 5 and -3,
    // so min is -3 and max is 5.
    min = std::min(min, sum);
    max = std::max(max, sum);
    minInput = std::min(minInput, value);
    maxInput = std::max(maxInput, value);
    const double deviation = value - mean;
    mean += deviation / count;
    // One factor uses the mean before this value, the other the mean after it, so the order of
    // these lines matters. For 2 and then 4, the mean goes from 2 to 3 and 2 * 1 is added, which
    // gives a variance of 2 / 1.
    squaredDeviations += deviation * (value - mean);
  }

  int64_t Sum() const { return sum; }
  int32_t Count() const { return count; }
  double Mean() const { return mean; }
  double Variance() const { return count < 2 ? NAN : squaredDeviations / (count - 1); }
  // Of the running sum.
  int64_t Min() const { return min; }
  int64_t Max() const { return max; }
  int32_t MinInput() const { return minInput; }
  int32_t MaxInput() const { return maxInput; }

 private:
  int64_t sum = 0;
  int32_t count = 0;
  double mean = 0;
  double squaredDeviations = 0;
  int64_t min = 0;
  int64_t max = 0;
  int32_t minInput = 0;
  int32_t maxInput = 0;
};

}  // namespace devtools
