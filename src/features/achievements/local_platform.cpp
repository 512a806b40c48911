#include "features/achievements/local_platform.h"

#include "base/type.h"
#include "engine_support/highlights/overlay_views.h"
#include "framework/logging.h"
#include "kit/home/home_screen.h"
#include "sdk/sheet_door.h"
#include "tutorials/lessons_under_way.h"
#include "ui/localization/localization_service.h"
#include "ui/popups/popup_manager.h"

namespace achievements {

DESCRIBE(AchievementPercentagesData) {
  type.FIELD(best).FIELD(unnamed);
}

namespace {

// In a level some lesson always waits for its cue. It counts only while it speaks.
bool IsInALesson() {
  const bool speaks = engine::SceneObject::FindFirst<engine_support::TutorialTextView>() != nullptr;
  return speaks || (kit::HomeScreen::Current() && tutorials::IsAnyLessonUnderWay());
}

// A banner would hide a part of it.
bool IsPlayerReading() {
  return ui::PopupManager::Instance().HasActivePopups() || IsInALesson();
}

// A banner has no words until the texts are loaded.
bool IsQuiet() {
  const auto* texts = Services::TryGetService<ui::LocalizationService>();
  return texts && texts->IsInitialized() && !IsPlayerReading() && !sdk::Sheets().FrontBanner();
}

// Popups often follow each other.
base::Routine WaitForAQuietMoment() {
  do {
    co_yield engine::Wait::Until(IsQuiet);
    co_yield engine::Wait::Seconds(0.5f);
  } while (!IsQuiet());
}

bool IsInFront(int64_t banner) {
  return sdk::Sheets().FrontBanner() && sdk::Sheets().FrontBanner()->id == banner;
}

}  // namespace

LocalPlatform::LocalPlatform(framework::Persisted<AchievementPercentagesData> saved) : saved(saved) {
  framework::ConsoleLog::Info("[GPGS] Authentication succeeded.");
  NameTheReached();
}

LocalPlatform::~LocalPlatform() {
  naming.Stop();
  if (IsInFront(banner)) sdk::Sheets().Dismiss(banner, false);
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

// While it waits, the list may be emptied: another game may take the place of this one.
base::Routine LocalPlatform::ShowBanners() {
  std::string lastCutOff;
  co_yield WaitForAQuietMoment();
  while (!saved.Value().unnamed.empty()) {
    const std::string name = saved.Value().unnamed.front();
    const std::string key = "Achievements." + name;
    sdk::Sheets().Show({.icon = "device-icon-trophy", .title = {key + ".Title"}, .text = {key + ".Text"}});
    banner = sdk::Sheets().FrontBanner()->id;
    co_yield engine::Wait::Until([this] { return !IsInFront(banner) || IsPlayerReading(); });
    const bool isCutOff = IsInFront(banner);
    if (isCutOff) sdk::Sheets().Dismiss(banner, false);
    // It comes once more, and not after each popup.
    if (!isCutOff || std::exchange(lastCutOff, name) == name) {
      std::erase(saved.Value().unnamed, name);
      saved.Save();
    }
    co_yield WaitForAQuietMoment();
  }
}

}  // namespace achievements
