#pragma once

#include <functional>
#include <memory>

#include "base/task.h"
#include "device/crashes/local_crash_data_provider.h"
#include "sdk/native_allocations.h"

namespace sdk {
struct ICrashReporter;
}

namespace device {

// Captures crashes, and sends their files through the SDK: newest first, each deleted once it has been taken.
class CrashReporter : public std::enable_shared_from_this<CrashReporter> {
 public:
  // The one that the start-up has made, if any.
  static std::shared_ptr<CrashReporter> Current();

  explicit CrashReporter(const CrashAnalyticsConfiguration& configuration);
  ~CrashReporter() { sending.Dispose(); }

  LocalCrashDataProvider& Provider() { return provider; }
  // Null takes it away, and fails a batch that is under way.
  void SetYstraCrashReporter(sdk::ICrashReporter* module);

  // With nothing to send it answers inside the call. While a batch is under way, that one's end is the answer.
  void SendCrashes(std::function<void(bool succeeded)> onSendingCompleted, int32_t numberOfReportsToSendInOneBatch);
  base::Task<bool> SendCrashesAsync(int32_t numberOfReportsToSendInOneBatch);

 private:
  void SendNext();
  void Describe(const CrashReportDto& report);
  void OnSent(const std::filesystem::path& file, bool wasSent);
  void Complete(bool succeeded);

  LocalCrashDataProvider provider;
  std::vector<std::pair<std::string, std::string>> versions;
  sdk::ICrashReporter* ystraCrashReporter = nullptr;
  std::vector<std::function<void(bool)>> completions;
  int32_t syncsLeft = 0;
  sdk::NativeAllocationsHandler sending;
};

}  // namespace device
