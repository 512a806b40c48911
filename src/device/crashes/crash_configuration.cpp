/*
 * Describes the crash settings as data assets, and derives the build id and the rules for known
 * errors from them. SkipRules copies the asset's list into a SkipReportUtil, which tries the rules
 * in their order.
 */
#include "device/crashes/crash_configuration.h"

#include <re2/re2.h>

#include "base/text.h"
#include "base/type.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"

namespace device {

DESCRIBE(SkipCrashConfig) {
  type.FIELD(errorRegex).FIELD(doNotReport);
}

DESCRIBE(SkipCrashConfigurations) {
  type.FIELD(crashConfigs);
}
DATA_ASSET(SkipCrashConfigurations);

DESCRIBE(CrashAnalyticsConfiguration) {
  type.From<BaseGameConfig>().FIELD(DefaultBuildId).FIELD(WorkingDirectory).FIELD(CrashCriteria);
  type.FIELD(EnableZombieModeReporting).FIELD(EnableNativeCrashReporting).FIELD(AppendArchToBuildId);
  type.FIELD(EnableConsoleCommands).FIELD(SkipCrashConfigurations);
}
DATA_ASSET(CrashAnalyticsConfiguration);

const SkipCrashConfig* SkipReportUtil::GetSkipConfig(std::string_view message) const {
  for (const SkipCrashConfig& rule : rules) {
    if (rule.errorRegex.empty()) continue;
    // Quiet keeps RE2 from logging a malformed pattern, which ok() then passes over.
    const RE2 pattern(rule.errorRegex, RE2::Quiet);
    if (pattern.ok() && RE2::PartialMatch(re2::StringPiece(message.data(), message.size()), pattern)) return &rule;
  }
  return nullptr;
}

// The first match decides alone: a later rule with doNotReport changes nothing if an earlier one
// without it matches.
bool SkipReportUtil::IsNotReported(std::string_view message) const {
  const SkipCrashConfig* rule = GetSkipConfig(message);
  return rule && rule->doNotReport;
}

std::string CrashAnalyticsConfiguration::BuildVersion() const {
  const bool isArm64 = base::ToLower(engine::App::Device().processor).find("arm64") != std::string::npos;
  // With "42" as the default id, an arm64 device gives "42arm64" if the flag is set, and "42"
  // otherwise.
  return AppendArchToBuildId && isArm64 ? DefaultBuildId + "arm64" : DefaultBuildId;
}

SkipReportUtil CrashAnalyticsConfiguration::SkipRules() const {
  return SkipCrashConfigurations ? SkipReportUtil(SkipCrashConfigurations->crashConfigs) : SkipReportUtil();
}

}  // namespace device
