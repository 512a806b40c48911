#include "liveops/event_items.h"

#include "contracts/economy/inventory_service.h"
#include "economy/payments/payments.h"
#include "framework/persistence/save_together.h"

namespace liveops {
namespace {

using economy::noMark;
using economy::OwedReward;
using Context = rules::ItemTransactionContext;

// Both are debts with an occurrence's id in their details: what it has in the inventory, and what was put away.
std::string HolderOf(const ILiveopsModel& event) {
  return event.Type() + "Items";
}
std::string PutAwayOf(const ILiveopsModel& event) {
  return event.Type() + "ItemsPutAway";
}

void KeepTheLastThree(const std::string& kind) {
  const std::vector<OwedReward> all = economy::AllOwed(kind);
  if (all.size() > 3) economy::Settle(all.front(), noMark);
}

}  // namespace

void PutItemsAway(const ILiveopsModel& event, const ItemTypes& types, const Context& context) {
  economy::RewardBundle::Items items;
  for (const rules::ItemType type : types) items.push_back({type, economy::BalanceAfterPayments(type)});
  const auto holder = economy::FindOwed(HolderOf(event));
  std::ignore = economy::Spend(items, context, [&] {
    if (!holder) return;
    economy::Settle(*holder, noMark);
    economy::Owe({PutAwayOf(event), {.Rewards = items}, context, holder->details}, noMark);
    KeepTheLastThree(PutAwayOf(event));
  });
}

void BringItems(const ILiveopsModel& event, const ItemTypes& types, const Context& context) {
  const auto holder = economy::FindOwed(HolderOf(event));
  if (holder && holder->details == event.ID()) return;
  framework::SaveTogether([&] {
    // An older save doesn't say whose they are.
    if (holder || !event.IsActivated()) PutItemsAway(event, types, context);
    for (const OwedReward& own : economy::AllOwed(PutAwayOf(event))) {
      if (own.details != event.ID()) continue;
      economy::Settle(own, [&] { economy::Deposit(own.reward.Rewards, context, noMark); });
    }
    economy::Owe({.kind = HolderOf(event), .details = event.ID()}, noMark);
  });
  for (const rules::ItemType type : types) Services::Inventory().Item(type).SyncRealAndVisualizedBalance();
}

}  // namespace liveops
