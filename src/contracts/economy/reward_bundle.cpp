/*
 * Builds reward bundles from inventory items, single rewards or the form used in settings, and
 * records which original items a replacement stands for.
 */
#include "contracts/economy/reward_bundle.h"

#include "base/type.h"

namespace economy {
namespace {

// Order and duplicates are kept: two entries of one type stay two items and are not summed.
RewardBundle::Items ToItems(const std::vector<SerializableItemWithQuantity>& entries) {
  RewardBundle::Items items;
  for (const SerializableItemWithQuantity& entry : entries) items.push_back(entry.ToItem());
  return items;
}

}  // namespace

// Only the replacement's type is the key; its amount is not recorded. Originals exchanged for the
// same type collect in one list, in the order they were added.
void InventoryItemReplacements::AddReplacement(const rules::InventoryItem& original,
                                               const rules::InventoryItem& replacement) {
  replacementOriginalsMap[replacement.Type].push_back(original);
}

// Returns a copy, so later replacements do not alter it. An empty list means that nothing was
// replaced by this type.
std::vector<rules::InventoryItem> InventoryItemReplacements::OriginalsReplacedBy(rules::ItemType type) const {
  const auto found = replacementOriginalsMap.find(type);
  if (found == replacementOriginalsMap.end()) return {};
  return found->second;
}

RewardBundle RewardBundle::CreateBundle(std::optional<economy::ChestType> chest, Items items,
                                        InventoryItemReplacements replacements) {
  return {chest, std::move(items), std::move(replacements)};
}

// ReplacedRewards stays empty, as it does for the bundles built from settings.
RewardBundle RewardBundle::CreateBundle(economy::ChestType chest, const std::vector<SingleReward>& rewards) {
  return {chest, ToItemList(rewards)};
}

RewardBundle RewardBundle::CreateItemBundle(Items items) {
  return {std::nullopt, std::move(items)};
}

RewardBundle RewardBundle::CreateSingleItemBundle(const rules::InventoryItem& item) {
  return CreateItemBundle({item});
}

DESCRIBE(SerializableRewardBundle) {
  type.FIELD(rewards).FIELD(chestType);
}

RewardBundle SerializableRewardBundle::ToBundle() const {
  return {chestType, ToItems(rewards)};
}

DESCRIBE(SerializableChestReward) {
  type.FIELD(chestType).FIELD(rewards);
}

RewardBundle SerializableChestReward::ToBundle() const {
  return {chestType, ToItems(rewards)};
}

}  // namespace economy
