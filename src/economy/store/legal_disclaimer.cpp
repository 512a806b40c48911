/*
 * Chooses the legal notice for a player's countries and shows it on screen. Each time the view is
 * enabled it reads the three country codes, lets LegalNoticeFor decide, and switches the scene
 * objects to match. The choice is kept apart from the view, so it depends on nothing but its
 * arguments.
 */
#include "economy/store/legal_disclaimer.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/type.h"
#include "engine/core/registry.h"
#include "engine/core/scene_object.h"
#include "engine/widgets/button.h"
#include "player_data/settings/service_settings.h"
#include "sdk/host/device_info_service.h"
#include "sdk/sheet_door.h"

namespace economy {
namespace {

void ShowTerms() {
  sdk::Sheets().Ask({.icon = "device-icon-help",
                     .title = {"Shop.LegalDisclaimer.Terms"},
                     .text = {"Shop.LegalDisclaimer.Terms.Text"},
                     .buttons = {{"Close"}}},
                    [](const native::SheetAnswer&) {});
}

}  // namespace

LegalNotice LegalNoticeFor(const std::array<std::string, 3>& countryCodes,
                           const player_data::DisclaimersAndBalanceSettings& settings) {
  const auto count = [&](const std::string& code) { return std::ranges::count(countryCodes, code); };
  // Only when all three codes are empty; this is decided before either switch is read.
  if (count("") == std::ssize(countryCodes)) return LegalNotice::License;
  // One matching code is enough. The codes KR, US and an empty one give License, but with the US
  // switch set the check falls through to Korea and gives Refund.
  if (count("US") > 0 && !settings.killSwitchForUSDisclaimer) return LegalNotice::License;
  if (count("KR") > 0 && !settings.killSwitchForKRDisclaimer) return LegalNotice::Refund;
  return LegalNotice::None;
}

DESCRIBE(PurchaseLegalDisclaimerView) {
  type.FIELD(legalDisclaimer).FIELD(legalDisclaimerLicense).FIELD(legalDisclaimerRefund);
}
COMPONENT(PurchaseLegalDisclaimerView);

void PurchaseLegalDisclaimerView::OnEnabled() {
  sdk::IDeviceInfoService& device = Services::DeviceInfoService();
  const std::array codes = {device.GetCountryCode(), device.GetSimCountryCode(), device.GetNetworkCountryCode()};
  framework::ConsoleLog::Info(
      fmt::format("Legal Disclaimer - Device Country Code: {}, SIM Country Code: {}, network Country Code: {}",
                  codes[0], codes[1], codes[2]));
  const LegalNotice notice = LegalNoticeFor(codes, Settings::DisclaimersAndBalanceSettings());
  legalDisclaimerLicense->SetActive(notice == LegalNotice::License);
  legalDisclaimerRefund->SetActive(notice == LegalNotice::Refund);
  // Hides the object that carries the button, so without a notice there is nothing to click.
  legalDisclaimer->Owner().SetActive(notice != LegalNotice::None);
  // Kept in a member because OnDisabled disposes of it; otherwise each new enabling would add
  // another handler.
  clicks = legalDisclaimer->Clicked.Subscribe([] { ShowTerms(); });
}

}  // namespace economy
