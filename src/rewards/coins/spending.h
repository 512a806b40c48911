#pragma once
// Every payment with a currency goes through these. They take nothing: success means that the amount can be taken. A
// player who is short of coins is first offered the one-time gift; after any other popup the payment fails, and the
// player's next press tries again.

#include <vector>

#include "framework/async/async.h"
#include "rules/economy/inventory.h"
#include "ui/tooltips/tooltip.h"

namespace rewards {

using Price = std::vector<rules::Currency>;

framework::IAsync<> PrepareToSpend(rules::IInventory& inventory, const Price& price, bool showMissingCurrencyPopup,
                                   ui::TooltipOrigin tooltipOrigin);
framework::IAsync<> PrepareToSpend(rules::IInventory& inventory, rules::Currency cost, bool showMissingCurrencyPopup,
                                   ui::TooltipOrigin tooltipOrigin);

// These finish when their popup closes. A button of the level gets a tooltip unless free coins wait; that fails at
// once.
framework::IAsync<> ShowMissingCurrencyPopup(rules::CurrencyType type, ui::TooltipOrigin origin, int64_t price = 0);
framework::IAsync<> ShowMissingCoinsPopup(ui::TooltipOrigin origin, int64_t price = 0);
framework::IAsync<> ShowMissingEnergyPopup();

// Whether free coins wait to be collected: enough of the refill for a level or, without that feature, the periodic
// reward.
bool RewardReady();
bool IsShopOpen();

}  // namespace rewards
