/*
 * Implements a product's lookups and comparison, and the conversion of catalog items to inventory
 * items and rewards. A failed lookup is logged and answered with a neutral value, and the typed
 * getters parse the text that GetProperty returns.
 */
#include "contracts/economy/product.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/text.h"
#include "base/type.h"
#include "framework/logging.h"

namespace economy {

using framework::ConsoleLog;

DESCRIBE(StoreSku) {
  type.FIELD(id);
}

DESCRIBE(CatalogItem) {
  type.FIELD(itemType).FIELD(amount).FIELD(payload);
}

// Keeps order and duplicates, but drops each payload, since ToInventoryItem carries only type and
// amount.
std::vector<rules::InventoryItem> ToInventoryItems(const std::vector<CatalogItem>& items) {
  std::vector<rules::InventoryItem> converted;
  for (const CatalogItem& item : items) converted.push_back(item.ToInventoryItem());
  return converted;
}

std::vector<SingleReward> ToRewards(const std::vector<CatalogItem>& items) {
  return ToRewardList(ToInventoryItems(items));
}

// Check the result for null, and do not keep it beyond the product or a change to Deliverables.
const std::vector<CatalogItem>* Product::GetDeliverables(std::string_view candidate) const {
  const auto* items = Deliverables.Find(std::string(candidate));
  if (!items) ConsoleLog::Error(fmt::format("deliverables.GetDeliverables failed {}", candidate));
  return items;
}

std::string Product::GetProperty(std::string_view property) const {
  if (const std::string* value = Properties.Find(std::string(property))) return *value;
  ConsoleLog::Error(fmt::format("properties.TryGetValue failed {}", property));
  return {};
}

int32_t Product::GetPropertyInt(std::string_view property) const {
  const auto number = base::ParseInt32(GetProperty(property));
  if (!number) ConsoleLog::Error(fmt::format("properties.GetPropertyInt failed {}", property));
  return number.value_or(0);
}

float Product::GetPropertyFloat(std::string_view property) const {
  const auto number = base::ParseDouble(GetProperty(property));
  // The range is tested before the cast because converting a double that float cannot hold is
  // undefined. A value of 1e39 exceeds the limit of about 3.4e38, so it is logged and read as 0;
  // NaN fails the comparison too.
  if (number && std::abs(*number) <= std::numeric_limits<float>::max()) return static_cast<float>(*number);
  ConsoleLog::Error(fmt::format("properties.GetPropertyFloat failed {}", property));
  return 0;
}

// ranges::equal pairs entries by position, which is why order counts.
bool Product::operator==(const Product& other) const {
  return Id == other.Id && Cost == other.Cost && StoreSku == other.StoreSku && Version == other.Version &&
         ResolveIdHash == other.ResolveIdHash && std::ranges::equal(Deliverables, other.Deliverables) &&
         std::ranges::equal(Properties, other.Properties);
}

}  // namespace economy
