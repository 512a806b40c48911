#pragma once

#include <cstdint>
#include <string>

#include "base/enum.h"
#include "rules/economy/currency.h"

namespace economy {
struct SingleReward;
}

namespace ui {

// ThousandsK shortens from 10,000 on ("12.4K", rounded up), ThousandsK_1K from 1,000 on.
FLAGS(ItemFormat, None = 0, PrefixPlus = 1, ThousandsK = 2, ThousandsK_1K = 4, PrefixX = 8);
ENUM(Magnitude, Thousands);

// A time-limited booster reads as the time that it lasts.
std::string Format(rules::ItemType type, int64_t amount, ItemFormat format = ItemFormat::None);
std::string Format(const rules::Currency& currency, ItemFormat format = ItemFormat::None);
std::string Format(const rules::InventoryItem& item, ItemFormat format = ItemFormat::None);
std::string Format(const economy::SingleReward& reward, ItemFormat format = ItemFormat::None);
// How the language writes it: "{0}K".
void SetLiteral(Magnitude magnitude, std::string text);

struct LocalizationUtilities {
  // "1,234,567"
  static std::string CurrencyAmountToNumericString(int64_t amount);
  // From 10,000 on three digits, cut off, in any language: "1.23M".
  static std::string CurrencyAmountToShortString(int64_t amount);
  static int32_t GetNumberOfDigits(double x);
  // 1 for thousands, 2 for millions.
  static int32_t GetOrderOfMagnitude(double x) { return (GetNumberOfDigits(x) - 1) / 3; }
  static std::string GetTimeSeparator();
};

}  // namespace ui
