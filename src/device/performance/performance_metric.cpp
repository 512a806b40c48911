/*
 * Feeds each raw sample to the statistics of the whole recording, to those of the current period
 * if one has begun, and, for a metric with a graph, to a history of the last 60 values.
 */
#include "device/performance/performance_metric.h"

#include <algorithm>

namespace device {

MetricStats::MetricStats(PerformanceMetric metric)
    : metric(metric), globalStats(true, metric.ConversionFactor, metric.BucketConfig, metric.hiccupDetectionConfig) {}

void MetricStats::Update(float sample) {
  globalStats.UpdateStats(sample);
  if (partialStats) partialStats->UpdateStats(sample);
  if (!metric.HasGraph) return;
  if (history.size() == RING_BUFFER_SIZE) history.pop_front();
  // The history holds converted values: with a factor of 1000, 0.016 is kept as 16.
  history.push_back(sample * metric.ConversionFactor);
}

void MetricStats::ResetPartialStats() {
  partialStats.emplace(false, metric.ConversionFactor, metric.BucketConfig);
}

float MetricStats::GetMovingMin() const {
  return metric.HasGraph ? std::ranges::min(GetHistory()) : globalStats.Summary().min;
}

// The floor of 0 applies to a graph alone: a full history of -3 gives 0.
float MetricStats::GetMovingMax() const {
  return metric.HasGraph ? std::max(std::ranges::max(GetHistory()), 0.0f) : globalStats.Summary().max;
}

std::array<float, MetricStats::RING_BUFFER_SIZE> MetricStats::GetHistory() const {
  std::array<float, RING_BUFFER_SIZE> values{};
  std::ranges::copy(history, values.begin());
  return values;
}

}  // namespace device
