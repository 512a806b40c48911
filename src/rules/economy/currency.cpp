/*
 * Ties each currency to its inventory item and its display name through one table, which the
 * lookups search in either direction. The arithmetic returns new values and keeps the currency of
 * the left side, after a check that both sides match.
 */
#include "rules/economy/currency.h"

#include <fmt/core.h>

#include <algorithm>
#include <string_view>

#include "base/errors.h"
#include "base/numbers.h"

namespace rules {

namespace {

struct KnownCurrency {
  CurrencyType type;
  ItemType item;
  std::string_view name;
};

// Types and items must each be unique here, since a search stops at its first hit.
constexpr KnownCurrency currencies[] = {
    {CurrencyType::Coins, ItemType::Coins, "Coins"},
    {CurrencyType::Stars, ItemType::Stars, "Stars"},
    {CurrencyType::Energy, ItemType::Lightning, "Energy"},
    {CurrencyType::FreeEntry, ItemType::FreeEntry, "Free Entry"},
    {CurrencyType::StickerToken, ItemType::StickerToken, "Sticker Token"},
};

// The member pointer picks the column to search, so one function serves both directions. A key
// that isn't in the table throws.
template <class Key>
const KnownCurrency& Find(Key KnownCurrency::* field, Key key) {
  for (const KnownCurrency& currency : currencies) {
    if (currency.*field == key) return currency;
  }
  throw base::ArgumentOutOfRangeError("type", "Not a currency: " + base::TextOf(key));
}

}  // namespace

std::string GetName(CurrencyType type) {
  return std::string(Find(&KnownCurrency::type, type).name);
}

ItemType GetItemType(CurrencyType type) {
  return Find(&KnownCurrency::type, type).item;
}

CurrencyType GetCurrencyType(ItemType type) {
  return Find(&KnownCurrency::item, type).type;
}

bool IsCurrencyType(ItemType type) {
  return std::ranges::any_of(currencies, [type](const KnownCurrency& currency) { return currency.item == type; });
}

Currency Currency::WithAnIncreaseOf(framework::Percents percents) const {
  // 10 raised by 25 percent is 12.5 and becomes 12. Above 16777216 a float can't hold every whole
  // number, so large amounts may shift.
  const float increased = static_cast<float>(amount) * (1.0f + percents.ToRatio());
  return WithAmount(base::Truncate<int32_t>(base::RoundToEven(increased)));
}

Currency Currency::operator*(float factor) const {
  // The product is rounded to a float before the cut: 1000 times 0.7f gives 700, where double
  // precision would give 699.99999 and so 699.
  return WithAmount(base::Truncate<int64_t>(static_cast<float>(amount) * factor));
}

Currency Currency::operator+(const Currency& other) const {
  RequireSameType(other);
  return WithAmount(amount + other.amount);
}

Currency Currency::operator-(const Currency& other) const {
  RequireSameType(other);
  return WithAmount(amount - other.amount);
}

std::strong_ordering Currency::operator<=>(const Currency& other) const {
  RequireSameType(other);
  return amount <=> other.amount;
}

std::string Currency::ToString() const {
  return fmt::format("{} {}", amount, base::TextOf(type));
}

void Currency::RequireSameType(const Currency& other) const {
  if (type != other.type) throw base::InvalidOperationError("Currencies are not of the same type");
}

}  // namespace rules
