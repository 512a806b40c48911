#pragma once
// What the floors hold and what the trolls ask. The catalog may replace single floors and prices at any time.

#include <map>
#include <optional>
#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace base {
struct IRandom;
}

namespace tower {

// An entry of the type None is the floor's troll. A floor without one is a camp.
struct DeredIrUravediFloorConfig {
  static void Describe(base::Describing<DeredIrUravediFloorConfig>& type);

  int32_t floor = 0;
  std::vector<economy::WeightReward> rewards{};
};

// The bribe, in scaled coins, from the n-th troll of a climb on.
struct DeredIrUravediTrollConfig {
  static void Describe(base::Describing<DeredIrUravediTrollConfig>& type);

  int32_t retry = 0;
  int32_t price = 0;
};

// A reward with its place in the floor's table, which tells two equal ones apart.
struct FloorEntry {
  static constexpr int32_t nowhere = -1;

  bool IsTroll() const { return reward.type == economy::RewardType::None; }

  int32_t place = nowhere;
  economy::SingleReward reward{};
};

class DeredIrUravediSettings : public virtual base::Object {
 public:
  static void Describe(base::Describing<DeredIrUravediSettings>& type);

  // Whether a tower of so many floors can be played.
  bool Validate(int32_t floorCount);
  // Empty for a floor without a table.
  std::vector<FloorEntry> GetRewards(int32_t floor);
  // Ascending.
  std::vector<int32_t> GetCamps();
  std::optional<FloorEntry> GetTroll(int32_t floor);
  // None if all that may be drawn weighs 0.
  std::optional<FloorEntry> GetRandomReward(int32_t floor, base::IRandom& random, bool admitsTroll);
  economy::SingleReward GetPrice(int32_t retryCount);
  // Where a type stands in the loot: lower first.
  size_t RankOf(economy::RewardType type) const;

  void Override(const DeredIrUravediFloorConfig& config) { FloorConfigs()[config.floor] = config; }
  void Override(const DeredIrUravediTrollConfig& config) { TrollConfigs()[config.retry] = config; }

  // As shipped. They are read once, at the first use.
  std::vector<DeredIrUravediFloorConfig> floors;
  std::vector<DeredIrUravediTrollConfig> trolls;
  std::vector<economy::RewardType> sorting;
  bool ShowDeredIrUravediIntro = true;

 private:
  std::map<int32_t, DeredIrUravediFloorConfig>& FloorConfigs();
  std::map<int32_t, DeredIrUravediTrollConfig>& TrollConfigs();

  std::optional<std::map<int32_t, DeredIrUravediFloorConfig>> floorConfigs;
  std::optional<std::map<int32_t, DeredIrUravediTrollConfig>> trollConfigs;
};

}  // namespace tower

SETTINGS_GETTER(Tower, tower::DeredIrUravediSettings)
