/*
 * Defines money values that carry their currency with them, in two forms. Currency holds the kind
 * at run time, and SingleCurrency fixes it in the type and converts to Currency without a cast.
 * Mixed kinds can therefore meet in an expression that compiles, and the checks in Currency's
 * operators catch them when it runs.
 */
#pragma once

#include <compare>
#include <cstdint>
#include <string>

#include "base/enum.h"
#include "framework/utilities/small_values.h"
#include "rules/economy/inventory_item.h"

namespace rules {

ENUM(CurrencyType, Coins = 0, Stars = 1, Energy = 2, FreeEntry = 3, StickerToken = 4);

std::string GetName(CurrencyType type);
ItemType GetItemType(CurrencyType type);
CurrencyType GetCurrencyType(ItemType type);
bool IsCurrencyType(ItemType type);

// An amount of one currency. Sums and comparisons of order fail between different currencies.
class Currency {
 public:
  constexpr Currency() = default;
  constexpr Currency(int64_t amount, CurrencyType type) : amount(amount), type(type) {}

  constexpr int64_t Amount() const { return amount; }
  constexpr CurrencyType Type() const { return type; }
  Currency WithAmount(int64_t newAmount) const { return {newAmount, type}; }
  // In single precision; halves round to even.
  Currency WithAnIncreaseOf(framework::Percents percents) const;

  // Exact, unlike the float version below. A factor of type double fits neither overload better
  // and doesn't compile, so fractions need the f suffix.
  Currency operator*(int32_t factor) const { return WithAmount(amount * factor); }
  // In single precision, cut toward zero.
  Currency operator*(float factor) const;
  Currency operator+(const Currency& other) const;
  Currency operator-(const Currency& other) const;
  std::strong_ordering operator<=>(const Currency& other) const;
  // Compares amount and kind without the type check: 1 coin and 1 star are simply unequal, while
  // asking which is less throws.
  bool operator==(const Currency&) const = default;
  std::string ToString() const;

 private:
  void RequireSameType(const Currency& other) const;

  int64_t amount = 0;
  // A default value is 0 coins, not a neutral zero, so adding stars to it throws.
  CurrencyType type = CurrencyType::Coins;
};

// An amount whose currency is known at compile time.
template <CurrencyType Type, class Number>
struct SingleCurrency {
  Number Amount = 0;

  static constexpr SingleCurrency FromAmount(Number amount) { return {amount}; }
  static constexpr SingleCurrency Zero() { return {}; }
  constexpr operator Currency() const { return {Amount, Type}; }
  // Limited to coins, so other kinds can't turn into an inventory item by accident.
  constexpr operator InventoryItem() const
    requires(Type == CurrencyType::Coins)
  {
    return {ItemType::Coins, Amount};
  }
  bool operator==(const SingleCurrency&) const = default;
};
using Coins = SingleCurrency<CurrencyType::Coins, int64_t>;
using Energy = SingleCurrency<CurrencyType::Energy, int64_t>;
using FreeEntry = SingleCurrency<CurrencyType::FreeEntry, int32_t>;
using Stars = SingleCurrency<CurrencyType::Stars, int32_t>;

}  // namespace rules
