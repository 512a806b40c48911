/*
 * Puts the piggy bank's button on the home screen and decides its look, its colour and the popup
 * it opens. The label and the colour both follow ColourOf, so they change together. A press
 * depends on IsLastChance alone.
 */
#include "base/json.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/core/registry.h"
#include "features/piggy_bank/piggy_bank_popups.h"
#include "kit/home/home_screen.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace piggy_bank {
namespace {

const kit::HomeWidget widget(kit::HomePlace::PiggyBank, "piggy_bank/piggy_bank_button");

// The popup that tells the news changes the colour. Until then the button has the one from before.
std::string_view ColourOf(const PiggyBankService& bank) {
  const auto news = bank.UntoldNews();
  const auto home = kit::HomeScreen::Current();
  // Pending news holds the old colour while it is being told, or while the home screen is absent
  // or busy. A bank that has just become full thus stays Emerald, although IsFull would already
  // give Gold.
  if (news && (bank.IsTellingNews() || !home || !home->IsInIdleState())) {
    if (news->Transition == PiggyTransition::BecameFloored) return "Pink";
    if (news->Transition == PiggyTransition::BecameFull) return "Emerald";
  }
  if (bank.IsFull()) return "Gold";
  return bank.CanPurchase() ? "Emerald" : "Pink";
}

}  // namespace

class PiggyBankButtonController final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const PiggyBankService& bank = Services::PiggyBank();
    // An empty bank has no look either, even when it is available.
    if (!bank.IsAvailable() || bank.GetCurrentCoins() < 1) return {};
    // Asks for the colour and not IsFull, or the label would give the news away before the popup
    // does.
    if (ColourOf(bank) != "Gold") return Look();
    return Look{.words = ui::Localization::Get("Meta.PiggyBank.Full").Value, .hasNews = bank.IsLastChance()};
  }

  void OnRefreshed() override { Get<ui::StateRoot>()->SetState(ColourOf(Services::PiggyBank())); }

  void OnPressed() override {
    if (Services::PiggyBank().IsLastChance()) {
      PiggyBankPopupLastChance::Open();
    } else {
      PiggyBankPopup::Open();
    }
  }

  base::OptionalText TrackingDetails() const override {
    const int32_t level = Services::CurrentLevelProgression().LevelOrdinal();
    return base::JsonObjectBuilder().Add("ordinalId", std::to_string(level)).ToString();
  }
};
COMPONENT(PiggyBankButtonController);

}  // namespace piggy_bank
