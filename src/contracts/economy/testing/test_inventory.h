/*
 * Keeps a real and a visualized balance per item type in memory and raises an event for each
 * change. Every change funnels into one of the two set-balance methods, which store the new value
 * and report the signed difference. Items start at zero on first request.
 */
#pragma once

#include <algorithm>
#include <map>

#include "contracts/economy/inventory_service.h"

namespace economy {

// Balances with their events, for tests below the economy: `context.Add<IInventoryService, TestInventory>()`.
class TestInventory final : public IInventoryService {
 public:
  IInventoryItem* GetItem(rules::ItemType itemType) override {
    // Creates the item only if the type is new. Map nodes don't move, so the pointer stays good as
    // other types are added.
    return &items.try_emplace(itemType, itemType).first->second;
  }
  void SyncServerInventory() override {}
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

 private:
  class TestItem final : public IInventoryItem {
   public:
    using Context = const rules::ItemTransactionContext*;
    explicit TestItem(rules::ItemType type) : type(type) {}

    rules::ItemType Type() const override { return type; }
    uint32_t RealBalance() const override { return real; }
    uint32_t VisualizedBalance() const override { return shown; }
    bool CanAfford(uint32_t amount) const override { return real >= amount; }

    // Moves both balances by the same delta, so a gap between them remains: real 10 and shown 7
    // become 15 and 12 after 5. SetBalance closes the gap instead.
    void ApplyDelta(int32_t delta, Context context) override {
      RealBalanceApplyDelta(delta, context);
      VisualizedBalanceApplyDelta(delta);
    }
    void SetBalance(uint32_t balance, Context context) override {
      RealBalanceSetBalance(balance, context);
      SyncRealAndVisualizedBalance();
    }
    void RealBalanceApplyDelta(int32_t delta, Context context) override {
      RealBalanceSetBalance(Sum(real, delta), context);
    }
    void RealBalanceSetBalance(uint32_t balance, Context context) override {
      // Replace runs while the arguments are evaluated, so listeners already find the new balance
      // stored.
      RealBalanceUpdated(balance, Replace(real, balance), context);
    }
    void SyncRealAndVisualizedBalance() override { VisualizedBalanceSetBalance(real); }
    void VisualizedBalanceApplyDelta(int32_t delta) override { VisualizedBalanceSetBalance(Sum(shown, delta)); }
    void VisualizedBalanceSetBalance(uint32_t balance) override {
      VisualizedBalanceUpdated(balance, Replace(shown, balance));
    }

   private:
    // Adds in 64 bits so that a negative sum can be seen and raised to 0: 3 with a delta of -5
    // gives 0, and the event then reports -3.
    static uint32_t Sum(int64_t balance, int32_t delta) {
      return static_cast<uint32_t>(std::max<int64_t>(0, balance + delta));
    }
    static int32_t Replace(uint32_t& balance, uint32_t next) {
      // The unsigned difference wraps and the cast restores its sign: from 3 to 0 gives -3.
      return static_cast<int32_t>(next - std::exchange(balance, next));
    }

    rules::ItemType type;
    uint32_t real = 0;
    uint32_t shown = 0;
  };

  std::map<rules::ItemType, TestItem> items;
};

}  // namespace economy
