#pragma once

#include <functional>
#include <vector>

#include "contracts/economy/stored_currency.h"
#include "contracts/services.h"
#include "framework/persistence/persisted.h"
#include "levels/waiting_service.h"

namespace rewards {

struct BoosterPurchaseData {
  static void Describe(base::Describing<BoosterPurchaseData>& type);

  rules::ItemType Item{};
  economy::StoredCurrency Cost;
  // The stake at which it was bought.
  int32_t Multiplier = 1;
};

struct BoosterData : framework::IClientOnlyData {
  static void Describe(base::Describing<BoosterData>& type);

  // Those that have been neither refunded nor taken into a level.
  std::vector<BoosterPurchaseData> Purchases;
  std::vector<rules::ItemType> Selection;
};

// Sells the three boosters that are taken into a level, and keeps the player's choice of them.
class BoosterService final : public levels::WaitingService, private framework::ServiceWithPersistedData<BoosterData> {
 public:
  using ItemType = rules::ItemType;

  explicit BoosterService(framework::Persisted<BoosterData> data, levels::Prerequisites prerequisites = {})
      : WaitingService(std::move(prerequisites)), ServiceWithPersistedData(data) {}

  // Bonus levels and lessons allow none.
  bool IsAllowed(ItemType item) const;
  bool IsUnlocked(ItemType item) const;
  bool IsSelected(ItemType item) const;
  // Its time-limited form runs, or is about to run out.
  bool IsUnlimited(ItemType item) const;
  bool IsExpiring(ItemType item) const;
  int32_t GetBalance(ItemType item) const;
  // At the lowest stake. An argument-out-of-range error for an item that is no such booster.
  rules::Currency GetCost(ItemType item) const;

  void UpdateSelection(ItemType item, bool isSelected);
  void Purchase(ItemType item, rules::Currency cost, int32_t multiplier, int64_t gameRoundId);
  void Refund(const std::function<bool(const BoosterPurchaseData&)>& isRefunded, int64_t gameRoundId);
  // What the player has paid for those of these that were bought.
  int64_t GetPurchasedCoinCost(const std::vector<ItemType>& items) const;
  // Forgets the purchases and the selection of these.
  void Cleanup(const std::vector<ItemType>& items);

  // Inside a purchase or a refund. Whoever counts the coins that the player spends passes over these, which may yet
  // come back, and learns their sum as the level starts.
  bool IsTrading() const { return trades > 0; }

 private:
  base::Subscription BeginTrade();

  int trades = 0;
};

}  // namespace rewards

SERVICE_GETTER(BoosterService, rewards::BoosterService)
