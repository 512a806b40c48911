/*
 * Lets occurrences of one event type share inventory items without mixing their balances.
 * BringItems puts away what the present owner holds, deposits what was kept for the new occurrence
 * and records it as owner. PutItemsAway can also be called alone, which leaves the type without an
 * owner.
 */
#include "liveops/event_items.h"

#include <map>

#include "base/lists.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/single_reward.h"
#include "economy/payments/payments.h"
#include "framework/persistence/save_together.h"
#include "kit/last_ones.h"
#include "player_data/saves/player_data_service.h"

namespace liveops {
namespace {

struct ItemsPutAway {
  static void Describe(base::Describing<ItemsPutAway>& type) { type.FIELD(occurrence).FIELD(items); }

  std::string occurrence;
  std::vector<economy::SerializableItemWithQuantity> items;
};

struct ItemsOfAType {
  static void Describe(base::Describing<ItemsOfAType>& type) { type.FIELD(owner).FIELD(putAway); }

  // The occurrence that has its items in the inventory.
  std::string owner;
  std::vector<ItemsPutAway> putAway;
};

struct LiveopsItemsData : framework::IClientOnlyData {
  static void Describe(base::Describing<LiveopsItemsData>& type) { type.FIELD(types); }

  // Keyed by the event's type, not by its occurrence.
  std::map<std::string, ItemsOfAType> types;
};

framework::Persisted<LiveopsItemsData> Saved() {
  return Services::PlayerData().GetPersistedData<LiveopsItemsData>();
}

}  // namespace

void PutItemsAway(const ILiveopsModel& event, const ItemTypes& types, const rules::ItemTransactionContext& context) {
  framework::SaveTogether([&] {
    ItemsOfAType& all = Saved().Value().types[event.Type()];
    // The items are recorded under the owner named in the save, which need not be the event passed
    // in.
    ItemsPutAway left{std::exchange(all.owner, "")};
    for (const rules::ItemType type : types) {
      // The balance is noted before the next line spends it; in the other order the amount would
      // be lost.
      const auto& item = left.items.emplace_back(type, economy::BalanceAfterPayments(type));
      std::ignore = economy::Spend({item.ToItem()}, context, economy::noMark);
    }
    // With no owner the items are still spent, but kept for nobody.
    if (!left.occurrence.empty()) kit::Remember(all.putAway, left, &ItemsPutAway::occurrence);
    Saved().Save();
  });
}

void BringItems(const ILiveopsModel& event, const ItemTypes& types, const rules::ItemTransactionContext& context) {
  ItemsOfAType& all = Saved().Value().types[event.Type()];
  // A repeated call for the present owner moves nothing.
  if (all.owner == event.ID()) return;
  framework::SaveTogether([&] {
    // An older save doesn't name the owner.
    if (!all.owner.empty() || !event.IsActivated()) PutItemsAway(event, types, context);
    // If A owns 5 and B had 3 put away, A's 5 have been recorded and spent by now, and B gets its
    // 3.
    if (const ItemsPutAway* own = base::FindBy(all.putAway, &ItemsPutAway::occurrence, event.ID())) {
      for (const auto& item : own->items) economy::Deposit({item.ToItem()}, context, economy::noMark);
    }
    // Must follow PutItemsAway, which clears the owner.
    all.owner = event.ID();
    Saved().Save();
  });
  for (const rules::ItemType type : types) Services::Inventory().Item(type).SyncRealAndVisualizedBalance();
}

}  // namespace liveops
