/*
 * Decides which metrics are recorded, and samples them frame by frame into MetricStats. The
 * recorder copies the configuration's metrics once, when it is made, and subscribes to the late
 * update; Sample then closes a period whose time is up and takes the frame's samples. Snapshots
 * gather in captures, which StopRecording completes and hands over.
 */
#include "device/performance/performance_recorder.h"

#include "base/type.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine_support/scriptor/static_scriptor.h"
#include "framework/logging.h"

namespace device {
namespace {

constexpr int maximumCaptures = 1000;

}  // namespace

DESCRIBE(PerformanceModuleConfig::PerfMetric) {
  type.FIELD(metricType).FIELD(graph).FIELD(samplerName);
}

DESCRIBE(PerformanceModuleConfig) {
  type.FIELD(performanceMetrics);
}
DATA_ASSET(PerformanceModuleConfig);

std::vector<PerformanceMetric> PerformanceModuleConfig::GetPerformanceMetricsToRecord() const {
  std::vector<PerformanceMetric> metrics;
  for (const PerfMetric& listed : performanceMetrics) {
    metrics.push_back(listed.samplerName.empty() ? GetPerformanceMetricByPredefinedMetricType(listed.metricType)
                                                 : CreateSamplerMetric(listed.samplerName, listed.graph));
    // The list's choice of a graph replaces the one the metric came with; added metrics keep their
    // own.
    metrics.back().HasGraph = listed.graph;
  }
  std::ranges::copy(extraPerformanceMetrics, std::back_inserter(metrics));
  return metrics;
}

void PerformanceModuleConfig::AddPerformanceMetric(PerformanceMetric metric) {
  if (std::ranges::count(GetPerformanceMetricsToRecord(), metric.Name, &PerformanceMetric::Name) > 0) {
    return framework::ConsoleLog::Error("ERROR: Adding Metric Name: " + metric.Name + ", Name already used");
  }
  extraPerformanceMetrics.push_back(std::move(metric));
}

// Reaches added metrics alone: a listed one of that name stays.
void PerformanceModuleConfig::RemovePerformanceMetricByName(std::string_view name) {
  std::erase_if(extraPerformanceMetrics, [name](const PerformanceMetric& metric) { return metric.Name == name; });
}

PerformanceRecorder::PerformanceRecorder(const PerformanceModuleConfig& config, float periodInSeconds)
    : periodInSeconds(periodInSeconds) {
  // stats and captures get their entries in the same order, as TakeSnapshots pairs them by index.
  for (const PerformanceMetric& metric : config.GetPerformanceMetricsToRecord()) {
    stats.emplace_back(metric);
    captures.push_back({metric.Name, metric.BucketConfig});
  }
  if (periodInSeconds != 0) BeginPeriod();
  sampling = engine_support::StaticScriptor::GetInstance().LateUpdateSignal().Subscribe([this] { Sample(); });
}

void PerformanceRecorder::Sample() {
  // Comes before the sampling, so this frame's sample counts for the new period. After 1000
  // periods none is closed here any more, and the last one runs on until StopRecording.
  if (periodInSeconds != 0 && periodsEnded < maximumCaptures && engine::Time::ExactNow() >= periodEnd) {
    TakeSnapshots(&MetricStats::TakePartialSnapShot);
    ++periodsEnded;
    BeginPeriod();
  }
  // The frame in which a recording starts has loaded a scene.
  if (std::exchange(isFirstFrame, false)) return;
  for (MetricStats& each : stats) each.Update(each.Metric().recorder());
}

void PerformanceRecorder::BeginPeriod() {
  // Counted from now and not from the old end: with a period of 10, one closed at 10.02 is
  // followed by one that ends at 20.02.
  periodEnd = engine::Time::ExactNow() + periodInSeconds;
  for (MetricStats& each : stats) each.ResetPartialStats();
}

void PerformanceRecorder::TakeSnapshots(StatsSnapshot (MetricStats::*take)()) {
  for (size_t i = 0; i < stats.size(); ++i) captures[i].snapshots.push_back((stats[i].*take)());
}

std::vector<MetricCapture> PerformanceRecorder::StopRecording() {
  sampling = {};
  if (periodInSeconds != 0) TakeSnapshots(&MetricStats::TakePartialSnapShot);
  TakeSnapshots(&MetricStats::TakeGlobalSnapShot);
  // Leaves captures empty while stats keeps its entries, so TakeSnapshots can't run again after
  // this.
  return std::move(captures);
}

}  // namespace device
