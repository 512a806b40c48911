/*
 * Turns 64-bit amounts into the signed 32-bit changes that an item accepts, and routes currencies
 * to their items. Gain and Loss check the amount before a change is applied, so a refused amount
 * leaves the balances as they were.
 */
#include "rules/economy/inventory.h"

#include <limits>

#include "base/errors.h"
#include "base/numbers.h"
#include "framework/guards.h"

namespace rules {

namespace {

using framework::Guard;

int32_t Gain(int64_t amount) {
  return base::Narrow<int32_t>(Guard::Against.Negative(amount, "amount", "Cannot withdraw negative amount."));
}

int32_t Loss(int64_t amount) {
  // Negated after narrowing, which can't overflow: the largest amount, 2147483647, has a negative
  // counterpart in 32 bits.
  return -base::Narrow<int32_t>(Guard::Against.Negative(amount, "amount", "Cannot Remove negative amount."));
}

}  // namespace

void IInventoryItem::Add(int64_t amount, const ItemTransactionContext& context) {
  ApplyDelta(Gain(amount), &context);
}

void IInventoryItem::Remove(int64_t amount, const ItemTransactionContext& context) {
  ApplyDelta(Loss(amount), &context);
}

void IInventoryItem::RealBalanceAdd(int64_t amount, const ItemTransactionContext& context) {
  RealBalanceApplyDelta(Gain(amount), &context);
}

void IInventoryItem::RealBalanceRemove(int64_t amount, const ItemTransactionContext& context) {
  RealBalanceApplyDelta(Loss(amount), &context);
}

void IInventoryItem::VisualizedBalanceAdd(int64_t amount) {
  VisualizedBalanceApplyDelta(Gain(amount));
}

void IInventoryItem::VisualizedBalanceRemove(int64_t amount) {
  VisualizedBalanceApplyDelta(Loss(amount));
}

// Turns the null of GetItem into an error, so callers can use the reference without a check.
IInventoryItem& IInventory::Item(ItemType itemType) {
  IInventoryItem* item = GetItem(itemType);
  if (!item) throw base::NullReferenceError("The inventory has no item " + base::TextOf(itemType));
  return *item;
}

bool IInventory::CanAfford(Currency currency) {
  const int64_t amount = currency.Amount();
  // The limit is that of a signed change, though balances are unsigned: 3000000000 would fit a
  // balance, but Remove couldn't book it. Such an amount gives false before the item is looked up.
  if (amount < 0 || amount > std::numeric_limits<int32_t>::max()) return false;
  return Item(currency.Type()).CanAfford(static_cast<uint32_t>(amount));
}

void IInventory::Add(Currency currency, const ItemTransactionContext& context) {
  Item(currency.Type()).Add(currency.Amount(), context);
}

void IInventory::Remove(Currency currency, const ItemTransactionContext& context) {
  Item(currency.Type()).Remove(currency.Amount(), context);
}

void IInventory::SetBalance(Currency currency, const ItemTransactionContext& context) {
  // A balance is set whole and not as a change, so it may go up to 4294967295, twice the reach of
  // a single Add.
  Item(currency.Type()).SetBalance(base::Narrow<uint32_t>(currency.Amount()), &context);
}

}  // namespace rules
