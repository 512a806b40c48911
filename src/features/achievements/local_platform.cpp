#include "features/achievements/local_platform.h"

#include "base/type.h"
#include "framework/logging.h"
#include "sdk/sheet_door.h"

namespace achievements {

DESCRIBE(AchievementPercentagesData) {
  type.FIELD(best);
}

LocalPlatform::LocalPlatform(framework::Persisted<AchievementPercentagesData> saved) : saved(saved) {
  framework::ConsoleLog::Info("[GPGS] Authentication succeeded.");
}

double LocalPlatform::BestOf(kit::Achievement achievement) const {
  const auto& best = saved.Value().best;
  const auto found = best.find(base::TextOf(achievement));
  return found == best.end() ? 0 : found->second;
}

void LocalPlatform::ReportProgress(kit::Achievement achievement, double percent) {
  if (percent <= BestOf(achievement)) return;
  const std::string name = base::TextOf(achievement);
  saved.Value().best[name] = percent;
  saved.Save();
  if (percent < 100) return;
  sdk::Sheets().Show({.icon = "device-icon-trophy",
                      .title = {"Achievements." + name + ".Title"},
                      .text = {"Achievements." + name + ".Text"}});
}

}  // namespace achievements
