/*
 * Sells and refunds the boosters chosen before a level and remembers which of them the player has
 * picked. Purchases and selection share one persisted record, which is saved after it changes. A
 * purchase spends the price and grants one item, a refund runs the same exchange backwards, and
 * Cleanup drops the records without giving anything back. Purchase and Refund keep the trade
 * counter raised for as long as they run, so that a listener asking IsTrading during the exchange
 * can tell these coins from others.
 */
#include "rewards/boosters/booster_service.h"

#include <algorithm>

#include "base/numbers.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "player_data/settings/gameplay_settings.h"
#include "rewards/boosters/booster_levels.h"

namespace rewards {
namespace {

using economy::BoostersTransactionContext;
using economy::PreGameBoosterToTimeLimitedBooster;
using rules::InventoryItem;

InventoryItem AsItem(rules::Currency price) {
  return {rules::GetItemType(price.Type()), price.Amount()};
}

// False if the player doesn't have what is to be given.
bool Exchange(const InventoryItem& given, const InventoryItem& received, const rules::ItemTransactionContext& context,
              const economy::Mark& mark) {
  // The grant runs as the callback of the spend, and `mark` is handed on to the grant, so the
  // caller's bookkeeping goes along with what is received.
  return economy::Spend({given}, context, [&] {
    economy::Grant(economy::RewardBundle::CreateSingleItemBundle(received), context, mark);
  });
}

}  // namespace

DESCRIBE(BoosterPurchaseData) {
  type.FIELD(Item, {.key = "_item"}).FIELD(Cost, {.key = "_cost"}).FIELD(Multiplier, {.key = "_multiplier"});
}

DESCRIBE(BoosterData) {
  type.FIELD(Purchases, {.key = "_purchases"}).FIELD(Selection, {.key = "_selection"});
}

// The answer depends on the current level alone; the item isn't looked at.
bool BoosterService::IsAllowed(ItemType) const {
  const auto level = Services::CurrentLevelProgression().LevelData();
  return !HasCoreTutorial(*level) && level->Type != rules::LevelType::Bonus;
}

bool BoosterService::IsUnlocked(ItemType item) const {
  return Services::CurrentLevelProgression().LevelOrdinal() >= Settings::Gameplay().BoosterAvailableAtLevel(item);
}

bool BoosterService::IsSelected(ItemType item) const {
  return std::ranges::count(Data().Selection, item) > 0;
}

bool BoosterService::IsUnlimited(ItemType item) const {
  return Services::TimeLimitedBoostersService().IsActivated(PreGameBoosterToTimeLimitedBooster(item));
}

bool BoosterService::IsExpiring(ItemType item) const {
  return Services::TimeLimitedBoostersService().IsActivatedAndCloseToExpiration(
      PreGameBoosterToTimeLimitedBooster(item));
}

int32_t BoosterService::GetBalance(ItemType item) const {
  return base::Low32(Services::Inventory().Item(item).RealBalance());
}

rules::Currency BoosterService::GetCost(ItemType item) const {
  switch (item) {
    case ItemType::UfoPreGameBooster:
      return Settings::Economy().GetUfoCost();
    case ItemType::ColorBombPreGameBooster:
      return Settings::Economy().GetColorBombCost();
    case ItemType::Plus2PreGameBooster:
      return Settings::Economy().GetPlus2Cost();
    default:
      throw base::ArgumentOutOfRangeError("item");
  }
}

// Selecting appends without looking for an earlier entry, while unselecting erases every equal
// one, so a single unselect also clears an item that was selected twice.
void BoosterService::UpdateSelection(ItemType item, bool isSelected) {
  if (isSelected) {
    Data().Selection.push_back(item);
  } else {
    std::erase(Data().Selection, item);
  }
  SavePersistedData();
}

// The callback in the returned subscription lowers the counter again, which is why both callers
// hold it in a local until they return or throw.
base::Subscription BoosterService::BeginTrade() {
  ++trades;
  return base::Subscription([this] { --trades; });
}

// Charges `cost` exactly as given: `multiplier` doesn't scale it here, but goes into the record
// and the transaction context. Throws if the exchange reports that the player can't pay.
void BoosterService::Purchase(ItemType item, rules::Currency cost, int32_t multiplier, int64_t gameRoundId) {
  const base::Subscription trade = BeginTrade();
  const auto context =
      BoostersTransactionContext::CreateBoosterPurchaseContext(multiplier, 1, gameRoundId, base::TextOf(item));
  const auto record = [&] {
    Data().Purchases.push_back({item, cost, multiplier});
    SavePersistedData();
  };
  if (!Exchange(AsItem(cost), {item, 1}, context, record)) {
    throw base::InvalidOperationError("Cannot afford " + base::TextOf(item) + ".");
  }
}

void BoosterService::Refund(const std::function<bool(const BoosterPurchaseData&)>& isRefunded, int64_t gameRoundId) {
  const base::Subscription trade = BeginTrade();
  // The index moves on only past purchases that are kept. A refunded one is erased, so with three
  // records and the first refunded, index 0 then holds the former second.
  for (size_t index = 0; index < Data().Purchases.size();) {
    // A copy, because `forget` erases this element, after which a reference would show the next
    // record or lie past the end.
    const BoosterPurchaseData purchase = Data().Purchases[index];
    if (!isRefunded(purchase)) {
      ++index;
      continue;
    }
    const auto context = BoostersTransactionContext::CreateRefundBoostersContext(gameRoundId);
    const auto forget = [&] {
      Data().Purchases.erase(Data().Purchases.begin() + static_cast<ptrdiff_t>(index));
      SavePersistedData();
    };
    // Nothing comes back for a booster that is gone.
    if (!Exchange({purchase.Item, 1}, AsItem(purchase.Cost.Value()), context, forget)) forget();
  }
}

int64_t BoosterService::GetPurchasedCoinCost(const std::vector<ItemType>& items) const {
  int64_t total = 0;
  for (const BoosterPurchaseData& purchase : Data().Purchases) {
    const bool isAmongThem = std::ranges::count(items, purchase.Item) > 0;
    // Purchases paid in another currency add nothing: 300 coins for a listed item and 200 for an
    // unlisted one make 300.
    if (isAmongThem && purchase.Cost.type == rules::CurrencyType::Coins) total += purchase.Cost.amount;
  }
  return total;
}

void BoosterService::Cleanup(const std::vector<ItemType>& items) {
  for (const ItemType item : items) {
    // Every purchase of the item goes, at whatever stake it was bought.
    std::erase_if(Data().Purchases, [item](const BoosterPurchaseData& purchase) { return purchase.Item == item; });
    std::erase(Data().Selection, item);
  }
  SavePersistedData();
}

}  // namespace rewards
