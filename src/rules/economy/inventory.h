#pragma once

#include <cstdint>

#include "base/object.h"
#include "rules/economy/currency.h"
#include "rules/economy/item_transaction_context.h"

namespace rules {

// The player's stock of one item. The real balance is what is owned; the visualized one is what the player is shown,
// and trails it while a reward is counted in. A context may be null.
class IInventoryItem : public virtual base::Object {
 public:
  virtual ItemType Type() const = 0;
  virtual uint32_t RealBalance() const = 0;
  virtual uint32_t VisualizedBalance() const = 0;
  virtual void ApplyDelta(int32_t delta, const ItemTransactionContext* context) = 0;
  virtual void SetBalance(uint32_t newBalance, const ItemTransactionContext* context) = 0;
  virtual void RealBalanceApplyDelta(int32_t delta, const ItemTransactionContext* context) = 0;
  virtual void RealBalanceSetBalance(uint32_t newBalance, const ItemTransactionContext* context) = 0;
  virtual void SyncRealAndVisualizedBalance() = 0;
  virtual void VisualizedBalanceApplyDelta(int32_t delta) = 0;
  virtual void VisualizedBalanceSetBalance(uint32_t newBalance) = 0;
  virtual bool CanAfford(uint32_t amount) const = 0;

  bool HasAny() const { return RealBalance() != 0; }

  // An amount that is negative or beyond 32 bits fails, and changes nothing.
  void Add(int64_t amount, const ItemTransactionContext& context);
  void Remove(int64_t amount, const ItemTransactionContext& context);
  void RealBalanceAdd(int64_t amount, const ItemTransactionContext& context);
  void RealBalanceRemove(int64_t amount, const ItemTransactionContext& context);
  void VisualizedBalanceAdd(int64_t amount);
  void VisualizedBalanceRemove(int64_t amount);
};

// The player's items, as far as the rules need them.
class IInventory : public virtual base::Object {
 public:
  // Null when the item cannot be had.
  virtual IInventoryItem* GetItem(ItemType itemType) = 0;

  // These fail when the item cannot be had.
  IInventoryItem& Item(ItemType itemType);
  IInventoryItem& Item(CurrencyType type) { return Item(GetItemType(type)); }
  IInventoryItem& GetStars() { return Item(ItemType::Stars); }
  IInventoryItem& GetCoins() { return Item(ItemType::Coins); }
  IInventoryItem& GetEnergy() { return Item(ItemType::Lightning); }
  IInventoryItem& GetFreeEntry() { return Item(ItemType::FreeEntry); }
  IInventoryItem& GetStickerTokens() { return Item(ItemType::StickerToken); }

  uint32_t GetRealBalance(CurrencyType type) { return Item(type).RealBalance(); }
  uint32_t GetStarsRealBalance() { return GetStars().RealBalance(); }
  uint32_t GetCoinsRealBalance() { return GetCoins().RealBalance(); }
  uint32_t GetEnergyRealBalance() { return GetEnergy().RealBalance(); }
  uint32_t GetFreeEntryRealBalance() { return GetFreeEntry().RealBalance(); }

  // False for a price that no balance can be changed by.
  bool CanAfford(Currency currency);
  void Add(Currency currency, const ItemTransactionContext& context);
  void Remove(Currency currency, const ItemTransactionContext& context);
  void SetBalance(Currency currency, const ItemTransactionContext& context);
};

}  // namespace rules
