/*
 * Prices the entry to a level and draws that price. EntryPrice turns an admittance and a stake
 * into a list of currencies, which the payment, the refund and the play button all work from. Show
 * derives its label and visual state from the same two inputs, but reads the fee afresh instead of
 * calling EntryPrice.
 */
#include "rewards/play/entry_cost_controller.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "ui/controls/state_root.h"
#include "ui/widgets/effects.h"

namespace rewards {
namespace {

using levels::Admittance;

rules::Currency Fees(int32_t count) {
  return Services::CurrentLevelProgression().LevelEntryFee() * count;
}

}  // namespace

Price EntryPrice(Admittance admittance, int32_t multiplier) {
  Price price;
  switch (admittance) {
    case Admittance::EntryFee:
      return {Fees(multiplier)};
    // A ticket covers one fee and then falls through: at multiplier 3 the price is one FreeEntry
    // followed by two fees, while a time-limited entry costs just the two fees. At multiplier 1 no
    // coins are added.
    case Admittance::FreeEntryTicket:
      price.push_back(rules::FreeEntry{1});
      [[fallthrough]];
    case Admittance::TimeLimitedFreeEntry:
      if (multiplier > 1) price.push_back(Fees(multiplier - 1));
      return price;
    case Admittance::SkipPlayLevelPopup:
    case Admittance::IsBonusLevel:
      return {};
    default:
      throw base::ArgumentOutOfRangeError("admittance");
  }
}

DESCRIBE(EntryCostController) {
  type.FIELD(root).FIELD(costLabel).FIELD(freeLabel).FIELD(pulsationTLB);
}
COMPONENT(EntryCostController);

void EntryCostController::Show(Admittance admittance, int32_t multiplier) {
  if (admittance == Admittance::IsBonusLevel) return;
  const bool isFree = admittance == Admittance::FreeEntryTicket || admittance == Admittance::TimeLimitedFreeEntry;
  const std::string plainState = Fees(1).Amount() > 0 ? "Default" : "NoFee";
  // With a ticket at multiplier 2 the state gets the Betup suffix, and the label below shows the
  // one fee left to pay.
  root->SetState(isFree ? base::TextOf(admittance) + (multiplier > 1 ? "Betup" : "") : plainState);
  costLabel->SetText(ui::Format(Fees(isFree ? multiplier - 1 : multiplier), ui::ItemFormat::ThousandsK));
  freeLabel->SetText(std::to_string(Services::Inventory().GetFreeEntryRealBalance()));

  if (Services::TimeLimitedBoostersService().IsActivatedAndCloseToExpiration(economy::TimeLimitedBooster::FreeEntry)) {
    pulsationTLB->StartOrContinuePulsating();
  } else {
    pulsationTLB->StopPulsating();
  }
}

}  // namespace rewards
