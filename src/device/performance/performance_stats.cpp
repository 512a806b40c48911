/*
 * Folds each sample into running figures instead of storing the samples. UpdateStats adds a sample
 * to the overall figures first, then counts it in a bucket, then looks for a hiccup, which depends
 * on the moving average just updated. A hiccup gathers its own RunningStats and becomes a snapshot
 * once the average is back within the limits, or when TakeSnapShot finds it still running.
 */
#include "device/performance/performance_stats.h"

#include "engine/core/time.h"
#include "framework/logging.h"

namespace device {
namespace {

constexpr size_t hiccupsKept = 20;

}  // namespace

void RunningStats::Add(float sample) {
  // Starts the average at the first sample and not at 0, so 10 and then 20 give 0.1 * 20 + 0.9 *
  // 10 = 11.
  if (sampleCount++ == 0) mavg = sample;
  mavg = 0.1f * sample + 0.9f * mavg;
  max = std::max(max, sample);
  min = std::min(min, sample);
  const float deviation = sample - currentAverage;
  currentAverage += deviation / static_cast<float>(sampleCount);
  // Uses the distance from the old mean and from the new one: 10 and then 20 add 10 * 0 and 10 *
  // 5, so 50.
  squaredDeviations += deviation * (sample - currentAverage);
}

RunningStats::Summary RunningStats::Summarize(float factor) const {
  if (sampleCount == 0) return {};
  const float variance = sampleCount < 2 ? 0 : squaredDeviations / static_cast<float>(sampleCount - 1);
  // Variance is in squared units, so the factor applies to it twice.
  return {currentAverage * factor, factor * variance * factor, max * factor, min * factor, sampleCount};
}

PerformanceStats::PerformanceStats(bool globalStats, float conversionFactor, std::vector<float> thresholds,
                                   std::optional<HiccupDetectionConfig> hiccupLimits)
    : globalStats(globalStats),
      factor(conversionFactor),
      thresholds(std::move(thresholds)),
      buckets(this->thresholds.empty() ? 0 : this->thresholds.size() + 1),
      hiccupLimits(hiccupLimits) {}

void PerformanceStats::UpdateStats(float sample) {
  all.Add(sample);
  if (!buckets.empty()) {
    // Needs ascending thresholds. A sample above them all gives the end, which is the index of the
    // extra last bucket: with {18, 27}, 27.5 goes to bucket 2.
    const auto bucket = std::ranges::find_if(thresholds, [sample](float threshold) { return sample <= threshold; });
    ++buckets[bucket - thresholds.begin()];
  }
  if (hiccupLimits) DetectHiccup(sample);
}

void PerformanceStats::DetectHiccup(float sample) {
  // The smoothed value decides, so one spike may not be enough: 30 after an average of 10 gives
  // 12.
  if (all.MovingAverage() > hiccupLimits->upperLimit || all.MovingAverage() < hiccupLimits->bottomLimit) {
    if (!runningHiccup) runningHiccup = {engine::Time::RealNow()};
    return runningHiccup->stats.Add(sample);
  }
  NoteHiccupIfLongEnough();
  runningHiccup.reset();
}

void PerformanceStats::NoteHiccupIfLongEnough() {
  const float now = engine::Time::RealNow();
  if (!runningHiccup || now - runningHiccup->initTime < hiccupLimits->secondsToStartReporting) return;
  if (hiccups.size() < hiccupsKept)
    hiccups.push_back({runningHiccup->stats.Summarize(factor), runningHiccup->initTime, now});
  ++totalHiccupCount;
}

std::vector<float> PerformanceStats::BucketPercentages() const {
  const auto samples = static_cast<float>(Summary().samplesCount);
  std::vector<float> percentages;
  for (const int32_t count : buckets) {
    if (samples == 0) framework::ConsoleLog::Warning("No samples recorded");
    percentages.push_back(samples == 0 ? 0 : 100 * (static_cast<float>(count) / samples));
  }
  return percentages;
}

StatsSnapshot PerformanceStats::TakeSnapShot() {
  NoteHiccupIfLongEnough();
  return {Summary(), BucketPercentages(), hiccupLimits ? std::optional(hiccups) : std::nullopt, totalHiccupCount,
          globalStats};
}

}  // namespace device
