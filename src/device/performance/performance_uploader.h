#pragma once

#include "base/json_value.h"
#include "base/routine.h"
#include "device/performance/performance_recorder.h"

namespace device {

struct MetricData {
  std::string name;
  float value = 0;
};

// What every event says about the run that was measured, and where the events go.
struct TestRun {
  std::string testName;
  std::string buildId = {};
  std::string deviceIdPrefix = {};
  std::string appVersion = {};
  std::string branchName = {};
  std::string commit = {};
  float timeOutInSeconds = 10;
  // Into files under "SplunkData" in the data folder, and not to the collector.
  bool storeInDisk = false;
};

// "LessThan_18", "18_27", "27_Plus".
std::string GetBucketDesc(size_t bucketIndex, const std::vector<float>& bucketConfig);

// Sends the results of a test run to a log collector. No address ships, and the game never makes one.
// It must outlive its routines. Each stream of events is tried ten times, five seconds apart.
class SplunkPerformanceServerUploader {
 public:
  SplunkPerformanceServerUploader(std::string serverUrl, std::string token);

  base::Routine UploadTestResults(TestRun run, std::vector<MetricCapture> captures) const;
  base::Routine UploadCustomMetrics(TestRun run, std::vector<MetricData> metrics) const;

 private:
  base::JsonValue EventOf(std::string_view tag, const TestRun& run, const std::string& metricName,
                          const StatsSnapshot& snapshot, int32_t captureId) const;
  std::string SnapshotEvent(const TestRun& run, const std::string& metricName, const StatsSnapshot& snapshot,
                            int32_t captureId) const;
  std::string BucketEvents(const TestRun& run, const MetricCapture& capture, int32_t captureId) const;
  std::string HiccupEvents(const TestRun& run, const MetricCapture& capture, int32_t captureId) const;
  base::Routine Deliver(TestRun run, std::string name, std::string stream) const;

  std::string serverUrl;
  std::string token;
  int64_t buildNumber;
};

}  // namespace device
