/*
 * Simple in-memory versions of the services that a simulator asks for settings, balances and
 * transaction contexts. The settings answer with fixed values, apart from a few public fields that
 * a test may change before or between moves. The inventory and the purse really keep count, so a
 * test can read afterwards what a move has cost or earned.
 */
#pragma once

// The least that a simulator must be handed.

#include <map>

#include "rules/economy/cache_service.h"
#include "rules/economy/inventory.h"
#include "rules/economy/transaction_context_provider.h"
#include "rules/level/simulator_settings.h"

namespace rules {

// A booster costs 100 coins times its purchase ordinal; a level 1000. Nothing is rigged unless a test says so.
struct TestSettings final : ISimulatorSettings, IStreakSettings, IColorbombSettings {
  int32_t NumberOfCardsYouGetWhenYouBuyCards() const override { return 5; }
  rules::ShufflingStrategy ShufflingStrategy() const override { return shuffling; }
  void SetShufflingStrategy(rules::ShufflingStrategy strategy) override { shuffling = strategy; }
  int32_t ForcedSeedForLevels() const override { return 0; }
  // One object plays all three roles, so the reference is good for as long as these settings live.
  const IStreakSettings& GetStreakSettings() const override { return *this; }
  Currency GetCurrencyRewardCardReward() const override { return Coins{25}; }
  Currency GetGameStartCost() const override { return Coins{1000}; }
  // The ordinal is widened before the multiplication, so that a large one does not overflow 32
  // bits. The third purchase costs 300.
  Currency GetItemCost(ItemType, int32_t purchaseOrdinal) const override {
    return Coins{100 * int64_t{purchaseOrdinal}};
  }
  const IColorbombSettings& GetColorbombSettings() const override { return *this; }
  int32_t GetPlus2Cards() const override { return 2; }
  bool MovingLockTriggerOnDraw() const override { return true; }
  rules::EgpRiggingMode EgpRiggingMode() const override { return rules::EgpRiggingMode::RigFirstUseOnly; }
  // Both lists of chances are the same field, so a test that fills it changes both. The argument
  // makes no difference.
  std::vector<int32_t> GetRegularCardsRiggingChances(int32_t) const override { return riggingChances; }
  std::vector<int32_t> GetEgpCardsRiggingChances(int32_t) const override { return riggingChances; }

  bool HintEnabled() const override { return true; }
  // Nine increments lead from the start to the maximum: 0.001 + 9 * 0.001 = 0.01.
  float TableauStreakStartMultiplier() const override { return 0.001f; }
  float TableauStreakMaxMultiplier() const override { return 0.01f; }
  float TableauStreakMultiplierIncrement() const override { return 0.001f; }
  // The amount stays at 40 coins, and the multiplier is handed on beside it, not applied to it.
  // What varies with the completed streaks is the type.
  StreakReward GetStreakReward(int32_t completedStreaks, StreakType, int32_t multiplier) const override {
    return {Coins{40}, multiplier, GetStreakRewardType(completedStreaks)};
  }
  StreakRewardType GetStreakRewardType(int32_t completedStreaks) const override {
    // The types go round in a circle: with two of them, 3 completed streaks give 3 % 2 = 1, the
    // second. The list must hold at least one, since a remainder by zero is undefined.
    return streakRewards[completedStreaks % streakRewards.size()];
  }
  int32_t GetStreakLength(int32_t) const override { return streakLength; }

  int32_t ColorbombOffsetFromStockpileStart() const override { return 0; }
  int32_t ColorbombOffsetFromStockpileEnd() const override { return 0; }
  int32_t ColorbombDefaultOffset() const override { return 0; }

  rules::ShufflingStrategy shuffling = rules::ShufflingStrategy::OnePlusOneDecks;
  std::vector<int32_t> riggingChances;
  int32_t streakLength = 20;
  std::vector<StreakRewardType> streakRewards{StreakRewardType::Coins};
};

class TestInventory final : public IInventory {
 public:
  // An item is created with balances of 0 when it is first asked for, so the result is not null.
  // The nodes of a std::map stay where they are, so the pointer remains good when other items are
  // added.
  IInventoryItem* GetItem(ItemType itemType) override { return &items.try_emplace(itemType, itemType).first->second; }

 private:
  // Two balances that may drift apart: the real one decides what can be afforded, the shown one
  // follows when it is told to. From 5 and 5, RealBalanceApplyDelta(3) gives 8 real and 5 shown,
  // until SyncRealAndVisualizedBalance makes both 8.
  struct Balances final : IInventoryItem {
    explicit Balances(ItemType type) : type(type) {}

    ItemType Type() const override { return type; }
    uint32_t RealBalance() const override { return real; }
    uint32_t VisualizedBalance() const override { return shown; }
    void ApplyDelta(int32_t delta, const ItemTransactionContext*) override {
      // The delta is converted to unsigned and the sum wraps round, so 5 with a delta of -2 gives
      // 3, as long as no more is taken than there is.
      real += delta;
      shown += delta;
    }
    void SetBalance(uint32_t newBalance, const ItemTransactionContext*) override { real = shown = newBalance; }
    void RealBalanceApplyDelta(int32_t delta, const ItemTransactionContext*) override { real += delta; }
    void RealBalanceSetBalance(uint32_t newBalance, const ItemTransactionContext*) override { real = newBalance; }
    void SyncRealAndVisualizedBalance() override { shown = real; }
    void VisualizedBalanceApplyDelta(int32_t delta) override { shown += delta; }
    void VisualizedBalanceSetBalance(uint32_t newBalance) override { shown = newBalance; }
    bool CanAfford(uint32_t amount) const override { return real >= amount; }

    ItemType type;
    uint32_t real = 0;
    uint32_t shown = 0;
  };

  std::map<ItemType, Balances> items;
};

// Holds coins only.
class TestPurse final : public ICacheService {
 public:
  bool CanAfford(Currency amount) const override { return coins >= amount; }
  // A withdrawal is a negative deposit, so after taking 25 coins the last delta reads -25.
  void Withdraw(Currency currency) override { Deposit(currency * -1); }
  void Deposit(Currency currency) override {
    lastDelta = currency;
    coins = coins + currency;
  }
  // The type asked for is ignored, as there is a single balance.
  Currency GetCache(CurrencyType) const override { return coins; }
  Currency GetCacheLastDelta(CurrencyType) const override { return lastDelta; }
  void ClearCache(CurrencyType) override { ClearCaches(); }
  void ClearCaches() override { coins = lastDelta = {}; }

 private:
  Currency coins;
  Currency lastDelta;
};

// The contexts can stay empty because TestInventory ignores the ones that it is given.
struct TestContexts final : ITransactionContextProvider {
  ItemTransactionContext CreateBoosterPurchaseContext(int32_t, ItemType) override { return {}; }
  ItemTransactionContext CreateUseBoosterContext(bool) override { return {}; }
  ItemTransactionContext CreateItemTransactionContextUseBoosterUndo() override { return {}; }
};

}  // namespace rules
