#pragma once
// Running statistics of a value that is sampled once a frame. Samples are kept raw; the factor applies on reading.

#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

namespace device {

// The exact mean and variance, the extremes, and a moving average. All read 0 without samples.
class RunningStats {
 public:
  struct Summary {
    float avg = 0;
    float variance = 0;
    float max = 0;
    float min = 0;
    int32_t samplesCount = 0;
  };

  void Add(float sample);
  float MovingAverage() const { return mavg; }
  Summary Summarize(float factor) const;

 private:
  int32_t sampleCount = 0;
  float mavg = 0;
  float max = 0;
  float min = std::numeric_limits<float>::max();
  float currentAverage = 0;
  float squaredDeviations = 0;
};

// A hiccup is a stretch in which the moving average is outside these limits.
struct HiccupDetectionConfig {
  float upperLimit = std::numeric_limits<float>::max();
  float bottomLimit = std::numeric_limits<float>::lowest();
  float secondsToStartReporting = 0;
};

struct HiccupSnapshot : RunningStats::Summary {
  // Real seconds since the start.
  float initTime = 0;
  float endTime = 0;
};

struct StatsSnapshot : RunningStats::Summary {
  // In percent, one more than there are thresholds. None without thresholds.
  std::vector<float> buckets = {};
  // The first twenty. Absent without detection.
  std::optional<std::vector<HiccupSnapshot>> hiccupSnapshot = {};
  int32_t totalHiccupCount = 0;
  // Of the whole recording, not of one period.
  bool globalStats = false;
};

class PerformanceStats {
 public:
  // A sample counts for the first threshold that it doesn't exceed.
  PerformanceStats(bool globalStats, float conversionFactor, std::vector<float> thresholds,
                   std::optional<HiccupDetectionConfig> hiccupLimits = {});

  void UpdateStats(float sample);
  float GetMavg() const { return all.MovingAverage() * factor; }
  RunningStats::Summary Summary() const { return all.Summarize(factor); }
  // A hiccup that is under way counts now, and again when it ends.
  StatsSnapshot TakeSnapShot();

 private:
  struct Hiccup {
    float initTime;
    RunningStats stats = {};
  };

  void DetectHiccup(float sample);
  void NoteHiccupIfLongEnough();
  std::vector<float> BucketPercentages() const;

  bool globalStats;
  float factor;
  RunningStats all;
  std::vector<float> thresholds;
  std::vector<int32_t> buckets;
  std::optional<HiccupDetectionConfig> hiccupLimits;
  std::optional<Hiccup> runningHiccup;
  std::vector<HiccupSnapshot> hiccups;
  int32_t totalHiccupCount = 0;
};

}  // namespace device
