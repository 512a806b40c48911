#pragma once
// Items that count in one occurrence of an event only, such as its tokens. The inventory has those of the occurrence
// that runs; the others' stay owed to them. So each has its own again when a wrong date has been put right.

#include <vector>

#include "liveops/liveops_model.h"
#include "rules/economy/item_transaction_context.h"
#include "rules/economy/item_type.h"

namespace liveops {

using ItemTypes = std::vector<rules::ItemType>;

// For OnInitialize: puts away what the last occurrence has left, and brings what this one had.
void BringItems(const ILiveopsModel& event, const ItemTypes& types, const rules::ItemTransactionContext& context);

// For an end that takes them.
void PutItemsAway(const ILiveopsModel& event, const ItemTypes& types, const rules::ItemTransactionContext& context);

}  // namespace liveops
