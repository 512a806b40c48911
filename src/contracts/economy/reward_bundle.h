#pragma once

#include <map>
#include <optional>
#include <vector>

#include "base/describe_fwd.h"
#include "contracts/economy/chest_type.h"
#include "contracts/economy/single_reward.h"

namespace economy {

// Which items were exchanged for others while a bundle was resolved.
class InventoryItemReplacements {
 public:
  void AddReplacement(const rules::InventoryItem& original, const rules::InventoryItem& replacement);
  std::vector<rules::InventoryItem> OriginalsReplacedBy(rules::ItemType type) const;

 private:
  std::map<rules::ItemType, std::vector<rules::InventoryItem>> replacementOriginalsMap;
};

// The unit in which rewards are handed out: items, perhaps presented as a chest.
struct RewardBundle {
  using Items = std::vector<rules::InventoryItem>;

  static RewardBundle CreateBundle(std::optional<economy::ChestType> chest, Items items,
                                   InventoryItemReplacements replacements = {});
  static RewardBundle CreateBundle(economy::ChestType chest, const std::vector<SingleReward>& rewards);
  static RewardBundle CreateItemBundle(Items items);
  static RewardBundle CreateSingleItemBundle(const rules::InventoryItem& item);

  std::optional<economy::ChestType> ChestType{};
  Items Rewards{};
  InventoryItemReplacements ReplacedRewards{};
};

// A bundle as settings write it.
struct SerializableRewardBundle {
  static void Describe(base::Describing<SerializableRewardBundle>& type);
  RewardBundle ToBundle() const;

  std::vector<SerializableItemWithQuantity> rewards{};
  std::optional<ChestType> chestType{};
};

// What one kind of chest holds.
struct SerializableChestReward {
  static void Describe(base::Describing<SerializableChestReward>& type);
  RewardBundle ToBundle() const;

  ChestType chestType{};
  std::vector<SerializableItemWithQuantity> rewards{};
};

}  // namespace economy
