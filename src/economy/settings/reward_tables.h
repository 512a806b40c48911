#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "contracts/economy/single_reward.h"

namespace economy {

// For completing an area: a share of one level's entry fee, if the share is above 0, and further rewards.
struct PostcardRewardSetting {
  static void Describe(base::Describing<PostcardRewardSetting>& type);

  float coinsRewardAsPercentageOfGameStart = 0;
  int32_t levelWithGameStartCost = 0;
  std::vector<SingleReward> rewards{};
};

struct PeriodicRewardSetting {
  static void Describe(base::Describing<PeriodicRewardSetting>& type);

  float coinsRewardAsPercentageOfGameStart = 0;
  int32_t frequencySeconds = 0;
};

using RewardTable = std::vector<TournamentRewardSetting>;

// Of the first row with that position; none if there is no such row.
std::vector<SingleReward> RewardsAt(const RewardTable& table, int32_t position);

struct ShopScaledCoinsSetting {
  static void Describe(base::Describing<ShopScaledCoinsSetting>& type);
  bool operator==(const ShopScaledCoinsSetting&) const = default;

  int32_t level = 0;
  float multiplier = 0;
};

// A player who has run out of coins is helped on a day with at least and at most so many rounds.
struct BankruptcySettings {
  static void Describe(base::Describing<BankruptcySettings>& type);

  int32_t gameroundMin = 1;
  int32_t gameroundMax = 5;
};

// One set of crown cards.
struct CollectionsRewardSettings {
  static void Describe(base::Describing<CollectionsRewardSettings>& type);

  std::optional<std::string> location{};
  std::optional<std::string> resourcesName{};
  int32_t unlockLevel = 0;
  SingleReward reward{};
  // One for each card of the set.
  std::vector<int32_t> cardRarity{};
  int32_t specialEventId = 0;
};

// The crown cards that a level's pack is known to hold.
struct CollectionsCardList {
  static void Describe(base::Describing<CollectionsCardList>& type);

  int32_t level = 0;
  std::vector<int32_t> cards{};
};

struct CollectionsSettings {
  struct Range {
    static void Describe(base::Describing<Range>& type);

    float x = 0;
    float y = 0;
  };

  static void Describe(base::Describing<CollectionsSettings>& type);
  int32_t PackSizeMin() const;
  int32_t PackSizeMax() const;
  int32_t GetLastCardCollectionLevel() const;

  int32_t amountOfCardsCollectedPerReward = 0;
  SingleReward rewardForCollectedCards{};
  SingleReward rewardForDuplicatedCards{};
  std::vector<int32_t> percentagesOfRareCards{};
  int32_t amountOfPointsInDuplicateMeter = 0;
  Range packSizeMinMax{};
  float packAppearanceInLevelPercentage = 0;
  float collectedWeight = 0;
  float nonCollectedWeight = 0;
  std::vector<int32_t> rarityWeight{};
  std::vector<CollectionsCardList> cardCollectionPositions{};
};

}  // namespace economy
