#pragma once

#include "base/describe_fwd.h"
#include "base/subscription.h"
#include "device/performance/recorders.h"
#include "engine/assets/asset_type.h"

namespace device {

struct MetricCapture {
  std::string metricName;
  std::vector<float> bucketConfig = {};
  // One for each period, if there were periods, and last one of the whole recording.
  std::vector<StatsSnapshot> snapshots = {};
};

// What to record.
class PerformanceModuleConfig : public engine::DataAsset {
 public:
  struct PerfMetric {
    static void Describe(base::Describing<PerfMetric>& type);

    PredefinedMetricType metricType{};
    bool graph = false;
    // With one, it is that sampler's metric.
    std::string samplerName = {};
  };

  static void Describe(base::Describing<PerformanceModuleConfig>& type);

  // The listed ones, and then those that were added.
  std::vector<PerformanceMetric> GetPerformanceMetricsToRecord() const;
  // A name that is taken is logged and refused.
  void AddPerformanceMetric(PerformanceMetric metric);
  void RemovePerformanceMetricByName(std::string_view name);

  std::vector<PerfMetric> performanceMetrics;

 private:
  std::vector<PerformanceMetric> extraPerformanceMetrics;
};

// Samples its metrics late in every frame, from the second frame of its life on.
class PerformanceRecorder {
 public:
  // A period is in scaled seconds; 0 for none.
  PerformanceRecorder(const PerformanceModuleConfig& config, float periodInSeconds);
  PerformanceRecorder(const PerformanceRecorder&) = delete;

  const std::vector<MetricStats>& Stats() const { return stats; }
  // Once.
  std::vector<MetricCapture> StopRecording();

 private:
  void Sample();
  void BeginPeriod();
  void TakeSnapshots(StatsSnapshot (MetricStats::*take)());

  std::vector<MetricStats> stats;
  std::vector<MetricCapture> captures;
  float periodInSeconds;
  double periodEnd = 0;
  int periodsEnded = 0;
  bool isFirstFrame = true;
  base::Subscription sampling;
};

}  // namespace device
