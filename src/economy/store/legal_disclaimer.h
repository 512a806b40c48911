#pragma once

#include <array>
#include <string>

#include "engine/core/component.h"

namespace engine {
class Button;
}

namespace player_data {
struct DisclaimersAndBalanceSettings;
}

namespace economy {

enum class LegalNotice { None, License, Refund };

// From the countries of the device, its SIM card and its network. The United States come before Korea, and a device
// that names no country counts as one of theirs.
LegalNotice LegalNoticeFor(const std::array<std::string, 3>& countryCodes,
                           const player_data::DisclaimersAndBalanceSettings& settings);

// Shows, on a screen that sells, the notice that the player's country requires, with a button for its terms.
class PurchaseLegalDisclaimerView final : public engine::Component {
 public:
  static void Describe(base::Describing<PurchaseLegalDisclaimerView>& type);

 private:
  void OnEnabled() override;
  void OnDisabled() override { clicks.Dispose(); }

  engine::Ref<engine::Button> legalDisclaimer;
  engine::Ref<engine::SceneObject> legalDisclaimerLicense;
  engine::Ref<engine::SceneObject> legalDisclaimerRefund;
  base::Subscription clicks;
};

}  // namespace economy
