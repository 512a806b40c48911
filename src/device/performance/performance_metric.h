#pragma once

#include <array>
#include <deque>
#include <functional>
#include <string>

#include "device/performance/performance_stats.h"

namespace device {

// Takes one sample, in its raw unit.
using MetricRecorder = std::function<float()>;

// What is measured, and how it is summed up.
struct PerformanceMetric {
  std::string Name;
  MetricRecorder recorder;
  float ConversionFactor = 1;
  bool HasGraph = false;
  // Rising, in the raw unit.
  std::vector<float> BucketConfig = {};
  std::optional<HiccupDetectionConfig> hiccupDetectionConfig = {};
};

// One metric's samples in one recording.
class MetricStats {
 public:
  static constexpr size_t RING_BUFFER_SIZE = 60;

  explicit MetricStats(PerformanceMetric metric);

  const PerformanceMetric& Metric() const { return metric; }
  void Update(float sample);

  // Begins a period.
  void ResetPartialStats();
  StatsSnapshot TakePartialSnapShot() { return partialStats.value().TakeSnapShot(); }
  StatsSnapshot TakeGlobalSnapShot() { return globalStats.TakeSnapShot(); }

  float GetMavg() const { return globalStats.GetMavg(); }
  // With a graph they are those of the history, and otherwise of all samples.
  float GetMovingMin() const;
  float GetMovingMax() const;
  // Oldest first, and filled up with 0. Only a metric with a graph keeps one.
  std::array<float, RING_BUFFER_SIZE> GetHistory() const;

 private:
  PerformanceMetric metric;
  PerformanceStats globalStats;
  std::optional<PerformanceStats> partialStats;
  std::deque<float> history;
};

}  // namespace device
