/*
 * Turns log lines that count as crashes into crash files, and keeps the latest breadcrumbs. The
 * constructor sets up the native handlers if they are wanted and then listens to the console;
 * HandleLog filters each line, adds two breadcrumbs and has the writer save the report. One mutex
 * covers the breadcrumbs, the writer and the reading of files.
 */
#include "device/crashes/local_crash_data_provider.h"

#include <fmt/core.h>
#include <unistd.h>

#include "base/digest.h"
#include "base/errors.h"
#include "base/json.h"
#include "base/numbers.h"
#include "base/type.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/platform/files.h"

namespace device {
namespace {

using engine::Console;

std::string Stamp() {
  // Other threads get their id in place of the game's time and frame.
  if (!engine::Loop::IsMainThread()) return fmt::format("Thread Id: {}", gettid());
  const float seconds = engine::Time::RealNow();
  // 75.25 seconds in frame 900 give "[01:15:025](frame: 900)". The last group counts hundredths,
  // padded to three digits.
  return fmt::format("[{:02}:{:02}:{:03}](frame: {})", static_cast<int>(seconds / 60),
                     base::RoundToInt(std::fmod(seconds, 60)), base::RoundToInt(std::fmod(seconds, 1) * 100),
                     engine::Time::Frame());
}

std::string_view NameOf(Console::Kind kind) {
  if (kind == Console::Warning) return "Warning";
  // Counts lets no other kind through, so what remains here is an exception.
  return kind == Console::Error ? "Error" : "Exception";
}

}  // namespace

LocalCrashDataProvider::LocalCrashDataProvider(const CrashAnalyticsConfiguration& configuration,
                                               const std::filesystem::path& folder)
    : CrashCriteria(configuration.CrashCriteria),
      EnableZombieReporting(configuration.EnableZombieModeReporting),
      folder(folder),
      skipRules(configuration.SkipRules()),
      writer(folder) {
  if (configuration.EnableNativeCrashReporting) writer.InitializeCrashHandlers();
  SetEnabled(true);
}

void LocalCrashDataProvider::SetEnabled(bool isEnabled) {
  // Ends the former subscription first, so that enabling twice doesn't handle each line twice.
  listening = {};
  if (isEnabled) listening = Console::OnEveryLine([this](const engine::LogLine& line) { HandleLog(line); });
}

bool LocalCrashDataProvider::Counts(Console::Kind kind) const {
  using enum device::CrashCriteria;
  // Read once, so that all three comparisons see the same value even if the console changes it
  // meanwhile.
  const device::CrashCriteria criteria = CrashCriteria;
  return (kind == Console::Exception && base::HasFlag(criteria, EXCEPTIONS)) ||
         (kind == Console::Error && base::HasFlag(criteria, ERRORS)) ||
         (kind == Console::Warning && base::HasFlag(criteria, WARNINGS));
}

void LocalCrashDataProvider::HandleLog(const engine::LogLine& line) {
  // After the first crash without a skip rule, later lines are ignored unless zombie reporting is
  // on.
  if (!Counts(line.kind) || (uncaughtExceptionHasOccurred && !EnableZombieReporting)) return;
  const SkipCrashConfig* rule = skipRules.GetSkipConfig(line.text);
  if (rule && rule->doNotReport) return;
  // A line with a rule that still allows a report gets its file, but doesn't count as the crash
  // that silences later ones.
  if (!rule) uncaughtExceptionHasOccurred = true;
  if (!rule && !EnableZombieReporting) hasCrashed = true;

  // Held until the file is saved, so that no other thread's breadcrumb comes between.
  // LogBreadcrumb locks it again on the same thread, so the mutex must be recursive.
  const std::lock_guard lock(mutex);
  LogBreadcrumb(fmt::format("Crashing on Belgor {}", NameOf(line.kind)));
  LogBreadcrumb("Custom Error Id: " + base::NewGuid());
  writer.SaveCrashReport(line.text, line.stack);
}

void LocalCrashDataProvider::LogBreadcrumb(std::string_view message) {
  const std::lock_guard lock(mutex);
  // Drops the oldest line to stay within the limit. The writer's trail is limited by its size in
  // bytes instead, so the two can differ in length.
  if (breadcrumbs.size() == MaxBreadcrumbLines) breadcrumbs.pop_front();
  breadcrumbs.push_back(fmt::format("{}: {}", Stamp(), message));
  writer.AddBreadcrumb(breadcrumbs.back());
}

std::vector<std::string> LocalCrashDataProvider::Breadcrumbs() const {
  const std::lock_guard lock(mutex);
  return {breadcrumbs.begin(), breadcrumbs.end()};
}

// Goes from the newest file to older ones until one can be parsed. A file that fails is removed,
// so it can't block the next call; an empty one is passed over and stays.
std::optional<LocalCrashDataProvider::PendingReport> LocalCrashDataProvider::GetLastCrashReportDto() const {
  const std::lock_guard lock(mutex);
  for (const std::filesystem::path& file : CrashFilesIn(folder)) {
    try {
      const std::string text = engine::Files::Read(file).value_or("");
      if (!text.empty()) return PendingReport{file, base::FromJson<CrashReportDto>(text)};
    } catch (const base::Error&) {
      std::error_code ignored;
      // With an error code a failed removal doesn't throw, and the search goes on.
      std::filesystem::remove(file, ignored);
    }
  }
  return std::nullopt;
}

}  // namespace device
