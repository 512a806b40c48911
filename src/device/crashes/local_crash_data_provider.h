#pragma once

#include <deque>
#include <mutex>
#include <optional>

#include "device/crashes/crash_configuration.h"
#include "device/crashes/crash_writer.h"
#include "engine/platform/console.h"

namespace device {

// Turns lines of the log into crash files, and hands these out to be sent. Safe on any thread.
class LocalCrashDataProvider {
 public:
  static constexpr size_t MaxBreadcrumbLines = 2048;

  struct PendingReport {
    std::filesystem::path file;
    CrashReportDto report;
  };

  LocalCrashDataProvider(const CrashAnalyticsConfiguration& configuration, const std::filesystem::path& folder);

  // Whether it listens to the log, which it does from the start. For the main thread.
  void SetEnabled(bool isEnabled);
  void HandleLog(const engine::LogLine& line);
  // There was a crash that no rule skips, while zombie reporting was off.
  bool HasCrashed() const { return hasCrashed; }

  void LogBreadcrumb(std::string_view message);
  // The newest of this run, oldest first.
  std::vector<std::string> Breadcrumbs() const;

  size_t GetCrashReportsDtoCount() const { return CrashFilesIn(folder).size(); }
  // The newest that can be read. Newer files that can't are deleted.
  std::optional<PendingReport> GetLastCrashReportDto() const;

  std::atomic<device::CrashCriteria> CrashCriteria;
  std::atomic<bool> EnableZombieReporting;

 private:
  bool Counts(engine::Console::Kind kind) const;

  const std::filesystem::path folder;
  const SkipReportUtil skipRules;
  mutable std::recursive_mutex mutex;
  CrashWriter writer;
  std::deque<std::string> breadcrumbs;
  std::atomic<bool> uncaughtExceptionHasOccurred = false;
  std::atomic<bool> hasCrashed = false;
  base::Subscription listening;
};

}  // namespace device
