/*
 * Keeps the set of metrics and the running measurements by context, and turns each finished one
 * into an event string for the sender given at construction. A recording goes from its start
 * through PerformanceRecorder to a list of captures, and Aggregate flattens each capture into one
 * event whose series are lists in text form. Loading times skip the recorder and are the
 * difference of two clock readings, corrected by OnPause. The initializer at the end owns the one
 * manager that Current hands out, and connects its sender to the SDK's tracking.
 */
#include "device/performance/performance_tracking_manager.h"

#include "base/clock.h"
#include "base/json_text.h"
#include "base/numbers.h"
#include "device/quality/hardware.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/drawing/screen.h"
#include "engine/platform/app.h"
#include "engine_support/scriptor/static_scriptor.h"
#include "engine_support/startup/bootstrapper.h"
#include "sdk/modules/tracking.h"
#include "sdk/ystra.h"
#include "sdk/ystra_initializer.h"
#include "telemetry/event_builders.h"
#include "telemetry/joined.h"

namespace device {
namespace {

using namespace telemetry::AutoCompletingBuilder;
using engine::Time;
using telemetry::Listed;
using Summary = RunningStats::Summary;

// A whole number keeps its decimal.
std::string ListOf(const std::vector<float>& numbers) {
  return Listed(numbers, [](float number) { return base::JsonNumber(number); });
}

// Owner is separate from the type of the items because avg and the like are members of Summary,
// while the items are snapshots derived from it.
template <class Items, class Owner>
std::string RoundedListOf(const Items& items, float Owner::* member) {
  return Listed(items, [member](const Owner& item) {
    // Keeps two decimals at most: 16.6667 becomes 1666.67, then 1667, then 16.67. The single
    // headline values in Aggregate aren't rounded.
    return base::JsonNumber(static_cast<float>(base::RoundToEven(item.*member * 100)) / 100);
  });
}

// The lists run in parallel, so the same position in each belongs to the same period. A new list
// has to keep that order.
void AddPeriods(PerformanceMetricAggregatedValues& event, std::span<const StatsSnapshot> periods) {
  event.metricAverageOverTime = RoundedListOf(periods, &Summary::avg);
  event.metricVarianceOverTime = RoundedListOf(periods, &Summary::variance);
  event.metricMinOverTime = RoundedListOf(periods, &Summary::min);
  event.metricMaxOverTime = RoundedListOf(periods, &Summary::max);
  event.sampleCountOverTime = Listed(periods, &Summary::samplesCount);
  // Reads what Aggregate has set before, so the bucket configuration must be filled in ahead of
  // this call or the buckets over time are left out.
  if (!event.metricBucketsConfig) return;
  event.metricBucketsValuesOverTime =
      Listed(periods, [](const StatsSnapshot& period) { return ListOf(period.buckets); });
}

// These lists run in parallel too, with one entry for each kept hiccup. They can be shorter than
// totalHiccupCount, which goes on counting after the twentieth.
void AddHiccups(PerformanceMetricAggregatedValues& event, const std::vector<HiccupSnapshot>& hiccups) {
  event.hiccupDetectionAverage = RoundedListOf(hiccups, &Summary::avg);
  event.hiccupDetectionVariance = RoundedListOf(hiccups, &Summary::variance);
  event.hiccupDetectionMin = RoundedListOf(hiccups, &Summary::min);
  event.hiccupDetectionMax = RoundedListOf(hiccups, &Summary::max);
  event.hiccupDetectionSampleCount = Listed(hiccups, &Summary::samplesCount);
  event.hiccupInitTime = RoundedListOf(hiccups, &HiccupSnapshot::initTime);
  event.hiccupEndTime = RoundedListOf(hiccups, &HiccupSnapshot::endTime);
}

// The backend takes the first period for the headline, and the whole recording for buckets and hiccups.
PerformanceMetricAggregatedValues Aggregate(const MetricCapture& capture) {
  // There must be at least one snapshot, since front and back of an empty vector are undefined.
  // With just one, both names refer to the same snapshot.
  const StatsSnapshot& first = capture.snapshots.front();
  const StatsSnapshot& whole = capture.snapshots.back();
  PerformanceMetricAggregatedValues event{.timeSeconds = base::Clock::UtcNow().ToUnixSeconds(),
                                          .metricAverage = first.avg,
                                          .metricVariance = first.variance,
                                          .metricMin = first.min,
                                          .metricMax = first.max,
                                          .samplesCount = first.samplesCount,
                                          .totalHiccupCount = whole.totalHiccupCount};
  if (!capture.bucketConfig.empty()) {
    event.metricBucketsConfig = ListOf(capture.bucketConfig);
    event.metricBucketsValues = ListOf(whole.buckets);
  }
  // The last snapshot is the whole recording and not a period, so it is left out: of four
  // snapshots, the first three are listed. A single snapshot gives no lists over time.
  if (capture.snapshots.size() > 1) AddPeriods(event, std::span(capture.snapshots).first(capture.snapshots.size() - 1));
  if (whole.hiccupSnapshot) AddHiccups(event, *whole.hiccupSnapshot);
  return event;
}

}  // namespace

PerformanceTrackingManager::PerformanceTrackingManager(EventSender send) : send(std::move(send)) {
  using enum BelgorPerformanceMetricId;
  // The callback holds this, so the manager must stay at its address. As the last member, the
  // subscription is destroyed before the loadings that the callback changes.
  pauses = engine_support::StaticScriptor::GetInstance().ApplicationPauseSignal().Subscribe(
      [this](bool isPaused) { OnPause(isPaused); });
  // Any limit other than 30, no limit included, gets the higher thresholds.
  const auto thresholds = engine::App::FrameLimit() == 30 ? std::vector<float>{18, 27} : std::vector<float>{35, 55};
  AddCustomPerformanceMetric(FPS,
                             {.Name = "STD_FPS", .recorder = recorders::DeltaTimeBasedFps, .BucketConfig = thresholds});
  AddCustomPerformanceMetric(MEMORY_RESERVED, {"STD_Memory", recorders::ReservedMemory});
  AddCustomPerformanceMetric(BATTERY_LEVEL, {"STD_Battery", recorders::BatteryLevel()});
}

void PerformanceTrackingManager::AddCustomPerformanceMetric(BelgorPerformanceMetricId id, PerformanceMetric metric) {
  // The name has to be read before the metric is moved from on the next line. An existing name
  // keeps its old id here, so remove a metric first if its id is to change.
  nameIdMap.emplace(metric.Name, id);
  moduleConfig.AddPerformanceMetric(std::move(metric));
}

void PerformanceTrackingManager::RemovePerformanceMetricByName(const std::string& name) {
  // This also affects recordings that are under way: on stopping, a capture whose name is no
  // longer in the map sends no event.
  nameIdMap.erase(name);
  moduleConfig.RemovePerformanceMetricByName(name);
}

void PerformanceTrackingManager::StartPerformanceRecording(Context context, float periodInSeconds) {
  // Without this check the assignment below would destroy the running recorder, and its samples
  // with it.
  if (recordings.contains(context)) return;
  recordings[context] = {std::make_unique<PerformanceRecorder>(moduleConfig, periodInSeconds), Time::RealNow()};
}

void PerformanceTrackingManager::StopPerformanceRecording(Context context, const std::string& extraInfo) {
  // Takes the entry out of the map before anything is sent, so the context is free for a new
  // start, while the recorder lives on until this method returns.
  const auto recording = recordings.extract(context);
  if (!recording) return;
  for (const MetricCapture& capture : recording.mapped().recorder->StopRecording()) {
    // Such a capture has no id to be sent under, and the lookup with at below would throw.
    if (!nameIdMap.contains(capture.metricName)) continue;
    PerformanceMetricAggregatedValues event = Aggregate(capture);
    event.metricId = static_cast<int32_t>(nameIdMap.at(capture.metricName));
    event.contextId = static_cast<int32_t>(context);
    event.measurementDuration = Time::RealNow() - recording.mapped().startUpTime;
    event.extraInfo = extraInfo;
    send(PerformanceMetricAggregated4(event));
  }
}

void PerformanceTrackingManager::StartLoadingTimeMeasurement(Context context) {
  // Leaves an entry that is already there as it is, so the time still counts from the first start.
  loadings.emplace(context, Loading{Time::RealNow()});
}

void PerformanceTrackingManager::StopLoadingTimeMeasurement(Context context, const std::string& extraInfo) {
  const auto loading = loadings.extract(context);
  if (!loading) return;
  // Started at 10, paused from 12 to 15 and stopped at 20, a load took 20 - 10 - 3 = 7 seconds.
  SendLoadingTime(context, std::abs(Time::RealNow() - loading.mapped().time - loading.mapped().pauseTime), extraInfo);
}

void PerformanceTrackingManager::OnPause(bool isPaused) {
  for (auto& [context, loading] : loadings) {
    // The one field serves twice: a pause at 12 stores 12, and the resume at 15 turns that into 15
    // - 12 = 3. It applies to every load under way, whatever its context.
    loading.pauseTime = isPaused ? Time::RealNow() : Time::RealNow() - loading.pauseTime;
  }
}

// All loading times share one metric id, so the context alone tells what was loaded.
void PerformanceTrackingManager::SendLoadingTime(Context context, float seconds, const std::string& extraInfo) const {
  send(PerformanceMetricSingleValue2({base::Clock::UtcNow().ToUnixSeconds(),
                                      static_cast<int32_t>(BelgorPerformanceMetricId::LOADING_TIME),
                                      static_cast<int32_t>(context), seconds, extraInfo}));
}

void PerformanceTrackingManager::StartupScreenAppears(const std::string& extraInfo) const {
  // The clock itself is the measurement here, so this needs no StartLoadingTimeMeasurement before
  // it and subtracts no pauses.
  SendLoadingTime(Context::STARTUP_SCREEN, Time::RealNow(), extraInfo);
  const engine::DeviceRecord& machine = engine::App::Device();
  send(PerformanceMetricDeviceInfo({.resolutionWidth = engine::Screen::Width(),
                                    .resolutionHeight = engine::Screen::Height(),
                                    .screenDPI = machine.dotsPerInch,
                                    .os = machine.operatingSystem,
                                    .processorType = machine.processor,
                                    .processorFrequency = HWCapabilities().ProcessorMegahertz(),
                                    .processorCount = machine.processorCount,
                                    .systemMemorySize = machine.memoryMegabytes,
                                    .deviceModel = machine.model,
                                    .deviceType = "Desktop",
                                    .graphicsMemorySize = machine.graphicsMegabytes,
                                    .graphicsDeviceName = machine.graphics,
                                    .graphicsDeviceVersion = machine.graphicsVersion,
                                    .extraInfo = extraInfo}));
}

void PerformanceTrackingManager::TrackGraphicsTier(const std::string& detectionMethod, const std::string& detectedTier,
                                                   const std::string& extraInfo) const {
  send(PerformanceMetricDeviceInfoGraphicsTierSingleValue({detectionMethod, detectedTier, extraInfo}));
}

// A step of the start-up, after the SDK's.
class PerformanceTrackingInitializer final : public engine_support::StartupInitializer {
 public:
  base::Routine Init() override {
    // The SDK's initializer must have run by now, because the pointer taken here is kept in the
    // sender for as long as the manager lives.
    sdk::Ystra* ystra = engine_support::Bootstrapper::Instance()->GetInitializer<sdk::YstraInitializer>()->GetYstra();
    manager = std::make_unique<PerformanceTrackingManager>([ystra](const std::string& event) {
      // Asks for the tracking module anew for each event, because it can be null. An event sent
      // while it is null is dropped, not queued.
      if (sdk::ITracking* tracking = ystra->Tracking()) tracking->TrackEvent(event);
    });
    // The manager exists before this wait, so Current finds it from then on.
    co_yield base::nextFrame;
  }
  // Pointers obtained from Current are dangling after this, and Current itself returns null.
  void OnTeardown() override { manager.reset(); }

  std::unique_ptr<PerformanceTrackingManager> manager;
};
DATA_ASSET(PerformanceTrackingInitializer);

// Gives null without a bootstrapper, without the initializer, before its Init has run and after
// its teardown.
PerformanceTrackingManager* PerformanceTrackingManager::Current() {
  const auto bootstrapper = engine_support::Bootstrapper::Instance();
  const auto initializer = bootstrapper ? bootstrapper->GetInitializer<PerformanceTrackingInitializer>() : nullptr;
  return initializer ? initializer->manager.get() : nullptr;
}

}  // namespace device
