#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/enum.h"
#include "engine_support/startup/configuration_provider.h"

namespace device {

// Which lines of the log count as crashes.
FLAGS(CrashCriteria, NONE = 0, WARNINGS = 1, ERRORS = 2, EXCEPTIONS = 4)

// A known error. It is stored, but doesn't end the game.
struct SkipCrashConfig {
  static void Describe(base::Describing<SkipCrashConfig>& type);

  // Searched for anywhere in the message. One that is empty or no regular expression matches nothing.
  std::string errorRegex;
  // It isn't even stored.
  bool doNotReport = false;
};

struct SkipCrashConfigurations : engine::DataAsset {
  static void Describe(base::Describing<SkipCrashConfigurations>& type);

  std::vector<SkipCrashConfig> crashConfigs;
};

// The rules as they were when this was made. Safe on any thread, and with a message of any length.
class SkipReportUtil {
 public:
  SkipReportUtil() = default;
  explicit SkipReportUtil(std::vector<SkipCrashConfig> rules) : rules(std::move(rules)) {}

  // The first that matches, or null.
  const SkipCrashConfig* GetSkipConfig(std::string_view message) const;
  bool IsNotReported(std::string_view message) const;

 private:
  std::vector<SkipCrashConfig> rules;
};

struct CrashAnalyticsConfiguration : engine_support::BaseGameConfig {
  static void Describe(base::Describing<CrashAnalyticsConfiguration>& type);

  std::string BuildVersion() const;
  // Inside the data folder.
  std::string Folder() const { return WorkingDirectory.empty() ? "crashReporter" : WorkingDirectory; }
  SkipReportUtil SkipRules() const;

  std::string DefaultBuildId;
  std::string WorkingDirectory;
  device::CrashCriteria CrashCriteria = device::CrashCriteria::EXCEPTIONS;
  // The game goes on after a crash, and so does the reporting.
  bool EnableZombieModeReporting = false;
  bool EnableNativeCrashReporting = false;
  bool AppendArchToBuildId = false;
  bool EnableConsoleCommands = false;
  engine::OptionalRef<device::SkipCrashConfigurations> SkipCrashConfigurations;
};

}  // namespace device
