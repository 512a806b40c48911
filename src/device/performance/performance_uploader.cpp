/*
 * Turns captures and single values into a stream of JSON events and either posts it to a server or
 * stores it as a file. UploadTestResults sorts the events into three streams by kind,
 * UploadCustomMetrics builds one, and both hand over to Deliver. Every event starts from EventOf,
 * which adds the fields that describe the run and the device, and ends in Wrapped. The upload
 * methods are routines that wait by yielding, so the uploader has to outlive them: they go on
 * reading its address, token and build number between frames.
 */
#include "device/performance/performance_uploader.h"

#include <fmt/core.h>

#include "base/clock.h"
#include "base/json_text.h"
#include "engine/core/routines.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/web_request.h"
#include "framework/logging.h"

namespace device {
namespace {

using base::JsonValue;
using framework::ConsoleLog;

constexpr int maxRetries = 10;
constexpr int secondsBetweenRetries = 5;

JsonValue Number(float value) {
  return JsonValue::Number(base::JsonNumber(value));
}

void AddSummary(JsonValue& event, const RunningStats::Summary& summary) {
  event.Set("avg", Number(summary.avg));
  event.Set("variance", Number(summary.variance));
  event.Set("max", Number(summary.max));
  event.Set("min", Number(summary.min));
  event.Set("samplesCount", summary.samplesCount);
}

// The event goes in as a string that holds JSON, not as a nested object. The results are later
// joined with nothing between them, so a stream is a row of objects and not an array.
std::string Wrapped(const JsonValue& event) {
  auto outer = JsonValue::Object();
  outer.Set("sourcetype", "_json");
  outer.Set("index", "performance_module");
  outer.Set("event", event.ToString());
  return outer.ToString();
}

// Gives 18 as 18, 27.5 as 27.5 and 33.33 as 33.3. Thresholds that differ only in the second
// decimal can therefore get the same text.
std::string ToOneDecimal(float number) {
  const std::string text = fmt::format("{:.1f}", number);
  return text.ends_with(".0") ? text.substr(0, text.size() - 2) : text;
}

// Several files may be stored within one tick of the clock.
void StoreOnDisk(const std::string& stream) {
  const auto fileAt = [](int64_t ticks) {
    return engine::Files::Data() / fmt::format("SplunkData/SplunkData_{}", ticks);
  };
  int64_t ticks = base::Clock::Now().ticks;
  while (engine::Files::Exists(fileAt(ticks))) ++ticks;
  // The file has to exist before the next stream looks for a free name, because its existence is
  // all that keeps the names apart.
  engine::Files::Replace(fileAt(ticks), stream);
  ConsoleLog::Info("SPLUNK DATA STORED ON DISK " + fileAt(ticks).filename().string());
}

}  // namespace

// For the limits {18, 27} the indexes 0, 1 and 2 give LessThan_18, 18_27 and 27_Plus. The limits
// mustn't be empty, and the index may be at most their number. A value equal to a limit is counted
// in the bucket below it.
std::string GetBucketDesc(size_t bucketIndex, const std::vector<float>& bucketConfig) {
  if (bucketIndex == 0) return "LessThan_" + ToOneDecimal(bucketConfig.front());
  const std::string upper = bucketIndex == bucketConfig.size() ? "Plus" : ToOneDecimal(bucketConfig[bucketIndex]);
  return ToOneDecimal(bucketConfig[bucketIndex - 1]) + "_" + upper;
}

// The build number is the time of construction in seconds, so all events of one uploader share it,
// and uploaders made in different seconds can be told apart.
SplunkPerformanceServerUploader::SplunkPerformanceServerUploader(std::string serverUrl, std::string token)
    : serverUrl(std::move(serverUrl)), token(std::move(token)), buildNumber(base::Clock::UtcNow().ToUnixSeconds()) {}

JsonValue SplunkPerformanceServerUploader::EventOf(std::string_view tag, const TestRun& run,
                                                   const std::string& metricName, const StatsSnapshot& snapshot,
                                                   int32_t captureId) const {
  const std::string& model = engine::App::Device().model;
  auto event = JsonValue::Object();
  event.Set("eventTag", std::string(tag));
  event.Set("gameId", "Ostrel");
  event.Set("buildNumber", buildNumber);
  event.Set("buildId", run.buildId);
  event.Set("buildType", "RELEASE");
  event.Set("branchName", run.branchName);
  event.Set("appVersion", run.appVersion);
  event.Set("commit", run.commit);
  event.Set("testName", run.testName);
  event.Set("platform", engine::App::Platform());
  // With the prefix lab and the model X1 the id is lab_X1; without a prefix it is the model alone.
  event.Set("deviceId", run.deviceIdPrefix.empty() ? model : run.deviceIdPrefix + "_" + model);
  event.Set("deviceName", model);
  event.Set("metricName", metricName);
  event.Set("globalStats", snapshot.globalStats);
  event.Set("captureId", captureId);
  return event;
}

std::string SplunkPerformanceServerUploader::SnapshotEvent(const TestRun& run, const std::string& metricName,
                                                           const StatsSnapshot& snapshot, int32_t captureId) const {
  JsonValue event = EventOf("SnapshotSplunkEvent", run, metricName, snapshot, captureId);
  // A snapshot is itself a Summary, so it passes for one here, as a hiccup does in HiccupEvents.
  AddSummary(event, snapshot);
  event.Set("totalHiccupCount", snapshot.totalHiccupCount);
  return Wrapped(event);
}

std::string SplunkPerformanceServerUploader::BucketEvents(const TestRun& run, const MetricCapture& capture,
                                                          int32_t captureId) const {
  // The capture id is also the position of the snapshot, and it isn't checked, so it must be
  // within the list.
  const StatsSnapshot& snapshot = capture.snapshots[captureId];
  std::string stream;
  // A snapshot without buckets yields an empty string. Otherwise the configuration must be the one
  // the snapshot was counted with: three buckets need two limits, or GetBucketDesc reads past the
  // end.
  for (size_t bucket = 0; bucket < snapshot.buckets.size(); ++bucket) {
    JsonValue event = EventOf("BucketSplunkEvent", run, capture.metricName, snapshot, captureId);
    event.Set("bucketName", GetBucketDesc(bucket, capture.bucketConfig));
    event.Set("value", Number(snapshot.buckets[bucket]));
    stream += Wrapped(event);
  }
  return stream;
}

std::string SplunkPerformanceServerUploader::HiccupEvents(const TestRun& run, const MetricCapture& capture,
                                                          int32_t captureId) const {
  const StatsSnapshot& snapshot = capture.snapshots[captureId];
  // Without detection there is no list at all. With detection but no hiccups the loop below has
  // nothing to do, and the result is empty as well.
  if (!snapshot.hiccupSnapshot) return {};
  std::string stream;
  int32_t hiccupNumber = 0;
  for (const HiccupSnapshot& hiccup : *snapshot.hiccupSnapshot) {
    JsonValue event = EventOf("HiccupSplunkEvent", run, capture.metricName, snapshot, captureId);
    AddSummary(event, hiccup);
    event.Set("initTime", Number(hiccup.initTime));
    event.Set("endTime", Number(hiccup.endTime));
    // Counts from 0 anew in each snapshot, so a hiccup is identified by its number together with
    // the capture id and the metric name.
    event.Set("hiccupNumber", hiccupNumber++);
    stream += Wrapped(event);
  }
  return stream;
}

// Takes its arguments by value because a routine goes on after its caller has moved on, and
// references could be dangling by then.
base::Routine SplunkPerformanceServerUploader::UploadTestResults(TestRun run,
                                                                 std::vector<MetricCapture> captures) const {
  std::string buckets;
  std::string snapshots;
  std::string hiccups;
  for (const MetricCapture& capture : captures) {
    for (int32_t captureId = 0; captureId < std::ssize(capture.snapshots); ++captureId) {
      buckets += BucketEvents(run, capture, captureId);
      snapshots += SnapshotEvent(run, capture.metricName, capture.snapshots[captureId], captureId);
      hiccups += HiccupEvents(run, capture, captureId);
    }
  }
  // The three go out one after another, and a stream that fails for good doesn't keep the next
  // from being tried. Empty streams are delivered too.
  co_yield Deliver(run, "bucketSplunkEvents", buckets);
  co_yield Deliver(run, "snapshotSplunkEvents", snapshots);
  co_yield Deliver(run, "hiccupSplunkEvents", hiccups);
}

base::Routine SplunkPerformanceServerUploader::UploadCustomMetrics(TestRun run, std::vector<MetricData> metrics) const {
  std::string stream;
  for (const auto& [name, value] : metrics) {
    // A single value is its own average, maximum and minimum; the variance keeps its default of 0.
    // The inner braces fill the Summary that the snapshot derives from.
    StatsSnapshot snapshot{{.avg = value, .max = value, .min = value, .samplesCount = 1}};
    snapshot.globalStats = true;
    stream += SnapshotEvent(run, name, snapshot, 0);
  }
  co_yield Deliver(run, "CustomMetrics", stream);
}

base::Routine SplunkPerformanceServerUploader::Deliver(TestRun run, std::string name, std::string stream) const {
  // Ends here for storage on disk, so the address and the token play no part in it.
  if (run.storeInDisk) co_return StoreOnDisk(stream);
  ConsoleLog::Info("SENDING " + name);
  const engine::WebRequest request{
      .method = "POST",
      .address = serverUrl,
      .headers = {{"Content-Type", "application/json"}, {"Authorization", " Splunk " + token}},
      .body = stream,
      .timeLimitSeconds = run.timeOutInSeconds};
  std::string lastError;
  // The first try counts as one of the ten.
  for (int attempt = 0; attempt < maxRetries; ++attempt) {
    ConsoleLog::Info("START SENDING DATA");
    // The request is polled once a frame, so the game keeps running meanwhile. The request itself
    // stays alive in the routine until the answer is there.
    const base::Task<engine::WebAnswer> answer = request.Send();
    while (!answer.IsDone()) co_yield base::nextFrame;
    if (answer.Result().result == engine::WebAnswer::Success) co_return ConsoleLog::Info("Splunk Data sent!");
    lastError = answer.Result().error;
    ConsoleLog::Info("ERROR SENDING DATA " + lastError);
    ConsoleLog::Info(fmt::format("WAITING {} SECONDS", secondsBetweenRetries));
    // Also waits after the last failure, so the final error comes at least 50 seconds after the
    // first attempt, plus the time the requests took.
    co_yield engine::Wait::Seconds(secondsBetweenRetries);
    ConsoleLog::Info("WAITING DONE");
  }
  // Reached only when all attempts have failed. Earlier failures are logged as information, and
  // just the last reason is repeated here.
  ConsoleLog::Error("SENDING DATA TO SPLUNK FAILED with error: " + lastError);
}

}  // namespace device
