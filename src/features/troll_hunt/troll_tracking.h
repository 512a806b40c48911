#pragma once

#include <string>
#include <string_view>

#include "economy/inventory/transaction_contexts.h"

namespace troll_hunt::tracking {

// With the hunt as it is just now.
void HuntEvent(std::string_view trigger);

// The stages are "chest_found", "chest_lost" and "chest_won".
void RewardsPopupShown(std::string_view stage);
void RewardsPopupInteraction(std::string_view stage);
rules::ItemTransactionContext ChestContext();

void TutorialStepShown(int32_t step);
void TutorialConfirmButtonInteraction(int32_t step);
void InfoPopupOpenButtonInteraction();
std::string InfoPopupDetails();

}  // namespace troll_hunt::tracking
