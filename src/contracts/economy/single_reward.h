#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "contracts/economy/reward_type.h"
#include "rules/economy/inventory_item.h"

namespace economy {

struct SingleReward {
  SingleReward() = default;
  SingleReward(RewardType type, int32_t amount) : type(type), amount(amount) {}
  static void Describe(base::Describing<SingleReward>& type);
  bool operator==(const SingleReward&) const = default;

  RewardType type = RewardType::Coins;
  int32_t amount = 0;
};

// Where it comes out as coins, their number is rounded up to a multiple of the unit.
struct RoundedReward : SingleReward {
  RoundedReward() = default;
  RoundedReward(RewardType type, int32_t amount, int32_t unit) : SingleReward(type, amount), unit(unit) {}
  static void Describe(base::Describing<RoundedReward>& type);

  int32_t unit = 0;
};

// One of several rewards among which a draw decides.
struct WeightReward : SingleReward {
  WeightReward() = default;
  WeightReward(RewardType type, int32_t amount, int32_t weight) : SingleReward(type, amount), weight(weight) {}
  static void Describe(base::Describing<WeightReward>& type);

  int32_t weight = 0;
};

// What one rank, stage, milestone or tile earns.
struct TournamentRewardSetting {
  static void Describe(base::Describing<TournamentRewardSetting>& type);
  bool operator==(const TournamentRewardSetting&) const = default;

  int32_t position = 0;
  std::vector<SingleReward> rewards{};
};

// An item with an amount, as settings write it.
struct SerializableItemWithQuantity {
  SerializableItemWithQuantity() = default;
  SerializableItemWithQuantity(rules::ItemType type, int64_t quantity) : type(type), quantity(quantity) {}
  explicit SerializableItemWithQuantity(const rules::InventoryItem& item);
  static void Describe(base::Describing<SerializableItemWithQuantity>& type);

  rules::InventoryItem ToItem() const;
  std::string ToString() const;

  rules::ItemType type{};
  int64_t quantity = 1;
};

rules::InventoryItem ToItem(const SingleReward& reward);
std::vector<rules::InventoryItem> ToItemList(const std::vector<SingleReward>& rewards);

// A reward keeps the low 32 bits of the item's amount.
SingleReward ToReward(const rules::InventoryItem& item);
std::vector<SingleReward> ToRewardList(const std::vector<rules::InventoryItem>& items);

}  // namespace economy
