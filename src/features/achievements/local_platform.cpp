#include "features/achievements/local_platform.h"

#include "base/type.h"
#include "framework/logging.h"
#include "sdk/sheet_door.h"
#include "ui/localization/localization_service.h"
#include "ui/popups/popup_manager.h"

namespace achievements {

DESCRIBE(AchievementPercentagesData) {
  type.FIELD(best).FIELD(unnamed);
}

namespace {

// A banner hides the title of a popup, and has no words until the texts are loaded.
bool IsQuiet() {
  const auto* texts = Services::TryGetService<ui::LocalizationService>();
  return texts && texts->IsInitialized() && !ui::PopupManager::Instance().HasActivePopups() &&
         !sdk::Sheets().FrontBanner();
}

}  // namespace

LocalPlatform::LocalPlatform(framework::Persisted<AchievementPercentagesData> saved) : saved(saved) {
  framework::ConsoleLog::Info("[GPGS] Authentication succeeded.");
  NameTheReached();
}

LocalPlatform::~LocalPlatform() {
  naming.Stop();
}

double LocalPlatform::BestOf(kit::Achievement achievement) const {
  const auto& best = saved.Value().best;
  const auto found = best.find(base::TextOf(achievement));
  return found == best.end() ? 0 : found->second;
}

void LocalPlatform::TakeBack(kit::Achievement achievement) {
  saved.Value().best.erase(base::TextOf(achievement));
  saved.Save();
}

void LocalPlatform::ReportProgress(kit::Achievement achievement, double percent) {
  if (percent <= BestOf(achievement)) return;
  const std::string name = base::TextOf(achievement);
  saved.Value().best[name] = percent;
  if (percent >= 100) saved.Value().unnamed.push_back(name);
  saved.Save();
  NameTheReached();
}

void LocalPlatform::NameTheReached() {
  if (!saved.Value().unnamed.empty() && !naming.IsRunning()) naming = engine::StartRoutine(ShowBanners());
}

base::Routine LocalPlatform::ShowBanners() {
  while (!saved.Value().unnamed.empty()) {
    co_yield engine::Wait::Until(IsQuiet);
    std::vector<std::string>& unnamed = saved.Value().unnamed;
    const std::string key = "Achievements." + unnamed.front();
    unnamed.erase(unnamed.begin());
    saved.Save();
    sdk::Sheets().Show({.icon = "device-icon-trophy", .title = {key + ".Title"}, .text = {key + ".Text"}});
  }
}

}  // namespace achievements
