#pragma once

#include "economy/payments/payments.h"

namespace tower {

class DeredIrUravediModel;

// What a climb has paid, a rewards popup for each.
struct ClaimedLoot {
  std::vector<economy::Granted> items;
  std::vector<economy::Granted> chests;
};

// Grants the loot in one step with the mark. Full sets of jackpot parts become jackpots, which wait in the inventory
// until a loot holds a jackpot too.
ClaimedLoot ClaimLoot(const DeredIrUravediModel& tower, const std::vector<economy::SingleReward>& loot,
                      const rules::ItemTransactionContext& context, const economy::Mark& mark);

// Ends when the last popup has hidden.
base::Task<> ShowLoot(std::shared_ptr<const DeredIrUravediModel> tower, ClaimedLoot claimed);

}  // namespace tower
