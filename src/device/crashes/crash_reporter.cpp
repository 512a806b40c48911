/*
 * Sends stored crash reports through the SDK, one after the other. SendCrashes queues the caller's
 * completion and starts a run; SendNext describes a report and submits it, and OnSent deletes its
 * file and goes back to SendNext until the batch is used up or nothing is pending. Complete then
 * answers the callers that have gathered. A filled completions list is what marks a run as under
 * way.
 */
#include "device/crashes/crash_reporter.h"

#include <re2/re2.h>

#include "base/errors.h"
#include "base/text.h"
#include "engine/core/loop.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine_support/named_log.h"
#include "engine_support/scriptor/dispatcher.h"
#include "sdk/modules/crash_reporter.h"

namespace device {
namespace {

const auto log = engine_support::Log::For<CrashReporter>();

std::filesystem::path ReportsFolder(const CrashAnalyticsConfiguration& configuration) {
  // The whole text has to match: "1.20.3" passes, while "1.20" and "1.20.3-beta" throw. This runs
  // while the provider is being constructed, so no reporter comes into being with such a version.
  if (!RE2::FullMatch(engine::App::Version(), R"(\d+\.\d+\.\d+)")) {
    throw base::InvalidDataError(
        "AppVersion of ICrashReporterConfiguration must be in the format 'X.Y.Z'. It is set in CMakeLists.txt.");
  }
  return engine::Files::Data() / configuration.Folder() / "reports";
}

}  // namespace

CrashReporter::CrashReporter(const CrashAnalyticsConfiguration& configuration)
    : provider(configuration, ReportsFolder(configuration)),
      versions{{"Ostrel", engine::App::Version()}, {"buildId", configuration.BuildVersion()}} {
  if (base::ToLower(engine::App::Device().processor).find("arm") != std::string::npos) {
    // "arm" is also found in "arm64", so the pointer size decides: 8 bytes give "arm64-v8a", 4
    // give "armv7a".
    versions.emplace_back("buildArch", sizeof(void*) == 8 ? "arm64-v8a" : "armv7a");
  }
}

void CrashReporter::SetYstraCrashReporter(sdk::ICrashReporter* module) {
  sending.Dispose();
  ystraCrashReporter = module;
  // Callers waiting on the previous module get false. Their report's file isn't deleted here, so
  // it can be sent later.
  Complete(false);
}

void CrashReporter::SendCrashes(std::function<void(bool)> onSendingCompleted, int32_t numberOfReportsToSendInOneBatch) {
  completions.push_back(std::move(onSendingCompleted));
  // A run is under way already. Its result will answer this caller too, and its batch size stays
  // as it was.
  if (completions.size() > 1) return;
  if (!sdk::IsUsable(ystraCrashReporter)) {
    log.Warn("No valid instance of YSTRA CrashReporter found, unable to sync crashes.");
    return Complete(false);
  }
  syncsLeft = numberOfReportsToSendInOneBatch;
  SendNext();
}

base::Task<bool> CrashReporter::SendCrashesAsync(int32_t numberOfReportsToSendInOneBatch) {
  base::TaskSource<bool> result;
  SendCrashes([result](bool succeeded) mutable { result.TrySetResult(succeeded); }, numberOfReportsToSendInOneBatch);
  return result.GetTask();
}

void CrashReporter::SendNext() {
  const auto pending = provider.GetLastCrashReportDto();
  // Having nothing left to send counts as success.
  if (!pending) return Complete(true);
  Describe(pending->report);

  // The answer may come late and on another thread. The weak pointer covers a reporter that is
  // gone by then, and the dispatcher brings the work to the main thread.
  const auto onSent = [weak = weak_from_this(), file = pending->file](bool wasSent) {
    const auto finish = [=] {
      if (const auto reporter = weak.lock()) reporter->OnSent(file, wasSent);
    };
    engine::Loop::IsMainThread() ? finish() : engine_support::Dispatcher::Invoke(finish);
  };
  ystraCrashReporter->SendCrashData(onSent, sending);
}

void CrashReporter::Describe(const CrashReportDto& report) {
  using enum native::CrashAnalyticsCrashInfoIdentifier;
  sdk::ICrashReporter& module = *ystraCrashReporter;
  // Opens the record that the calls below add to, so it comes first.
  module.InitCrashData(report.TimeStampUtc);
  for (const auto& [component, version] : versions) module.AddCrashDataVersion(component, version);
  module.AddCrashDataInfo(YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_GAME_VERSION, report.GameVersion);
  module.AddCrashDataInfo(YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OS_VERSION, report.OsVersion);
  module.AddCrashDataInfo(YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_BACKTRACE,
                          report.InternalStackTrace + "\n" + report.NativeStackTrace);

  // Message "A", internal message "B" and load address "0x10" become "loadAddress: 0x10", a line
  // break and "A | B".
  std::string other = report.Message.empty() ? report.InternalMessage : report.Message + " | " + report.InternalMessage;
  if (!report.LoadAddress.empty()) other = "loadAddress: " + report.LoadAddress + "\n" + other;
  module.AddCrashDataInfo(YSTRA_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OTHER, other);
  if (!report.LoadAddress.empty()) {
    module.AddCrashDataLoadAddress(engine::Files::ProgramFolder().stem().string() + ":" + report.LoadAddress);
  }
  if (!report.BelgorFrameworkLoadAddress.empty()) {
    module.AddCrashDataLoadAddress("BelgorFramework:" + report.BelgorFrameworkLoadAddress);
  }

  std::vector<std::string> lines = report.Breadcrumbs;
  std::ranges::copy(provider.Breadcrumbs(), std::back_inserter(lines));
  // The report's own lines come before the provider's current ones, so its oldest go first when
  // there are too many. If the limit were 100, then 80 and 50 lines would lose the first 30.
  const size_t sent = std::min(lines.size(), LocalCrashDataProvider::MaxBreadcrumbLines);
  for (const std::string& line : std::span(lines).last(sent)) module.AddCrashDataLogMessage(line);
}

void CrashReporter::OnSent(const std::filesystem::path& file, bool wasSent) {
  sending.Dispose();
  if (completions.empty()) return;
  if (!wasSent) {
    log.Warn("Unable to send Crash Report, YSTRA SendCrashData API returned False");
    return Complete(false);
  }
  // Deleted only after a successful send, and before SendNext, which could otherwise pick the same
  // report again.
  engine::Files::Delete(file);
  // A batch of 3 counts down to 2, 1 and 0, and ends after the third report.
  if (--syncsLeft > 0) return SendNext();
  Complete(true);
}

void CrashReporter::Complete(bool succeeded) {
  // The list is emptied before the calls, so that a completion may call SendCrashes again and
  // start a new run.
  for (const auto& completion : std::exchange(completions, {})) {
    if (completion) completion(succeeded);
  }
}

}  // namespace device
