/*
 * Turns amounts into display text. The overloads for currencies, inventory items and rewards meet
 * in one Format, which writes the prefixes and leaves the rest to WithoutPrefix. That reads the
 * thousands pattern set through SetLiteral, which all callers share; CurrencyAmountToShortString
 * uses neither the pattern nor the culture.
 */
#include "ui/formatting/item_format.h"

#include <algorithm>
#include <cmath>

#include "base/culture.h"
#include "base/numbers.h"
#include "base/text.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/economy/single_reward.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "ui/formatting/time_format.h"

namespace ui {
namespace {

using base::HasFlag;

std::string thousandsLiteral = "{0}K";

std::string InThousands(int64_t amount) {
  const auto exact = static_cast<float>(amount);
  // Rounds up to a tenth of a thousand, and from 100,000 on to a whole one: 12345 / 100 goes up to
  // 124 and gives 12.4, while 100001 gives 101.
  const double thousands = amount > 99'999 ? std::ceil(exact / 1000) : std::ceil(exact / 100) / 10.0;
  return base::Fill(thousandsLiteral, {{"0", base::Culture::Current().Number(thousands, 1)}});
}

std::string WithoutPrefix(rules::ItemType type, int64_t amount, ItemFormat format) {
  if (economy::IsTimeLimitedBooster(type)) {
    // The duration counts in minutes: two boosters of 30 minutes read "1h".
    const int64_t minutes = amount * Services::TimeLimitedBoostersService().GetDuration(type);
    return Format(base::TimeSpan{base::ticksPerMinute} * minutes, TimeFormat::Duration);
  }
  // ThousandsK wins if both flags are set, so 5000 then stays unshortened.
  const bool isShortened = HasFlag(format, ItemFormat::ThousandsK)
                               ? amount >= 10'000
                               : HasFlag(format, ItemFormat::ThousandsK_1K) && amount >= 1000;
  return isShortened ? InThousands(amount) : base::Culture::Current().Grouped(amount);
}

}  // namespace

std::string Format(rules::ItemType type, int64_t amount, ItemFormat format) {
  std::string text = HasFlag(format, ItemFormat::PrefixX) ? "x" : "";
  if (HasFlag(format, ItemFormat::PrefixPlus)) text += "+";
  return text + WithoutPrefix(type, amount, format);
}

std::string Format(const rules::Currency& currency, ItemFormat format) {
  return Format(rules::GetItemType(currency.Type()), currency.Amount(), format);
}

std::string Format(const rules::InventoryItem& item, ItemFormat format) {
  return Format(item.Type, item.Amount, format);
}

std::string Format(const economy::SingleReward& reward, ItemFormat format) {
  return Format(economy::ToItemType(reward.type), reward.amount, format);
}

void SetLiteral(Magnitude, std::string text) {
  thousandsLiteral = std::move(text);
}

std::string LocalizationUtilities::CurrencyAmountToNumericString(int64_t amount) {
  return base::Culture::Current().Grouped(amount);
}

std::string LocalizationUtilities::CurrencyAmountToShortString(int64_t amount) {
  const std::string digits = std::to_string(amount);
  // Negative amounts leave here too, so what follows has at least five digits and no sign.
  if (amount < 10'000) return digits;
  // Cut as text: in floating point 1.15 would come out as 1.14.
  const size_t order = std::min<size_t>((digits.size() - 1) / 3, 3);
  // For 1234567 the order is 2 and one whole digit is left, then "23" follows: "1.23M". The order
  // stops at 3, so larger amounts get more whole digits instead.
  const size_t whole = digits.size() - 3 * order;
  std::string decimals = digits.substr(whole, whole < 3 ? 3 - whole : 0);
  while (decimals.ends_with('0')) decimals.pop_back();
  // The order is at least 1 here, so the blank in " KMB" is not reached.
  return digits.substr(0, whole) + (decimals.empty() ? "" : "." + decimals) + " KMB"[order];
}

int32_t LocalizationUtilities::GetNumberOfDigits(double x) {
  // For 1234 the logarithm is about 3.09, which gives 3 + 1 = 4 digits.
  return base::Truncate<int32_t>(std::floor(std::log10(x)) + 1);
}

std::string LocalizationUtilities::GetTimeSeparator() {
  return base::Culture::Current().TimeSeparator();
}

}  // namespace ui
