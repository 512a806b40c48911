/*
 * Describes the reward types field by field and converts between rewards and inventory items. The
 * list conversions apply the single ones to each element, so order and duplicates survive and an
 * empty list stays empty. The item type and the reward type are mapped by ToItemType and
 * ToRewardType.
 */
#include "contracts/economy/single_reward.h"

#include <fmt/core.h>

#include "base/numbers.h"
#include "base/type.h"

namespace economy {

DESCRIBE(TournamentRewardSetting) {
  type.FIELD(position).FIELD(rewards);
}

DESCRIBE(SingleReward) {
  type.FIELD(type).FIELD(amount);
}

// Builds on the description of SingleReward, so a field added there needs no second entry here.
DESCRIBE(RoundedReward) {
  type.From<SingleReward>().FIELD(unit);
}

DESCRIBE(WeightReward) {
  type.From<SingleReward>().FIELD(weight);
}

SerializableItemWithQuantity::SerializableItemWithQuantity(const rules::InventoryItem& item)
    : type(item.Type), quantity(item.Amount) {}

DESCRIBE(SerializableItemWithQuantity) {
  type.FIELD(type).FIELD(quantity);
}

rules::InventoryItem SerializableItemWithQuantity::ToItem() const {
  return {type, quantity};
}

std::string SerializableItemWithQuantity::ToString() const {
  return fmt::format("{}x{}", base::TextOf(type), quantity);
}

rules::InventoryItem ToItem(const SingleReward& reward) {
  return {ToItemType(reward.type), reward.amount};
}

std::vector<rules::InventoryItem> ToItemList(const std::vector<SingleReward>& rewards) {
  std::vector<rules::InventoryItem> items;
  for (const SingleReward& reward : rewards) items.push_back(ToItem(reward));
  return items;
}

// Narrows the amount: 4294967301, which is 2^32 + 5, becomes 5.
SingleReward ToReward(const rules::InventoryItem& item) {
  return {ToRewardType(item.Type), base::Low32(item.Amount)};
}

std::vector<SingleReward> ToRewardList(const std::vector<rules::InventoryItem>& items) {
  std::vector<SingleReward> rewards;
  for (const rules::InventoryItem& item : items) rewards.push_back(ToReward(item));
  return rewards;
}

}  // namespace economy
