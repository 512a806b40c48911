/*
 * Picks a template for a feature, opens it as a popup, and tracks it twice: when it is shown and
 * when it closes. Open by feature looks the path up in the table and hands over to Open by path,
 * which does the rest. The feature is kept in the popup, so that the closing event can name it.
 */
#include "kit/celebration/celebration_popup.h"

#include "base/json_text.h"
#include "contracts/economy/game_feature.h"
#include "engine/core/registry.h"
#include "player_data/settings/celebration_popup_settings.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/state_root.h"

namespace kit {
namespace {

using economy::GameFeature;

constexpr auto trackedPlace = telemetry::GuiPlace::ActualRewardsPopup;

constexpr std::pair<GameFeature, std::string_view> templets[] = {
    {GameFeature::DailyLoginCalendar, "ui_CelebrationPopupDailyLogin"},
    {GameFeature::DiggingEvent, "ui_CelebrationPopupDiggingEvent"},
    {GameFeature::BubblegumEvent, "ui_CelebrationPopupTeamEvent"},
    {GameFeature::FriendOMeter, "ui_CelebrationPopupFriendOMeter"},
    {GameFeature::DiceRoll, "ui_CelebrationPopupDiceRoll"},
    {GameFeature::GlobeTrotting, "ui_CelebrationPopupGlobeTrotting"},
    {GameFeature::DailyTasks, "ui_CelebrationPopupDailyTasks"},
    {GameFeature::TreatTrail, "ui_CelebrationPopupTreatTrail"},
};

std::string Details(GameFeature feature, base::Blanks blanks) {
  base::JsonObjectBuilder details(blanks);
  return details.Add("feature", base::TextOf(feature)).Add("screen", "Congratulations").ToString();
}

std::string ShownDetails(GameFeature feature, const base::OptionalText& extraTracking) {
  std::string details = Details(feature, base::Blanks::None);
  // The text ends with the closing brace, so the extra members go in before it: {"a":1} and "b":2
  // give {"a":1,"b":2}. They are not parsed here, and bring no comma of their own.
  if (extraTracking && !extraTracking->empty()) details.insert(details.size() - 1, "," + *extraTracking);
  return details;
}

}  // namespace

DESCRIBE(CelebrationPopup) {
  type.From<OstrelPopupController>().FIELD(root);
}
COMPONENT(CelebrationPopup);

engine::Ref<CelebrationPopup> CelebrationPopup::Open(GameFeature feature, const base::OptionalText& extraTracking) {
  for (const auto& [celebrated, path] : templets) {
    if (celebrated == feature) return Open(path, feature, extraTracking);
  }
  // Thrown before a popup is opened or tracked.
  throw base::ArgumentOutOfRangeError("feature", "There is no celebration for " + base::TextOf(feature) + ".");
}

engine::Ref<CelebrationPopup> CelebrationPopup::Open(std::string_view path, GameFeature feature,
                                                     const base::OptionalText& extraTracking) {
  const engine::Ref<CelebrationPopup> popup = ui::PopupManager::Instance().Open<CelebrationPopup>(path);
  popup->gameFeature = feature;
  // The festive look is the last state of the template's root. Without the setting, a root or
  // states, the popup keeps the look it opens with.
  if (Settings::CelebrationPopupSettings().newPopupsEnabled && popup->root && !popup->root->States().empty()) {
    popup->root->SetState(popup->root->States().back());
  }
  telemetry::TrackGuiShown(Services::Tracking(), trackedPlace, ShownDetails(feature, extraTracking));
  return popup;
}

void CelebrationPopup::OnClosing(bool /*isCloseButtonClicked*/) {
  // The tap is reported without the extra members, and with blanks in the JSON, unlike the shown
  // event.
  telemetry::TrackGuiInteraction(Services::Tracking(), trackedPlace, telemetry::GuiElement::ScreenTap,
                                 Details(gameFeature, base::Blanks::Both));
}

}  // namespace kit
