/*
 * Registers the fields of the reward settings under their names, sets limits for two of them, and
 * holds the few lookups that the tables need. The lookups scan their rows from the start and don't
 * rely on any sorting.
 */
#include "economy/settings/reward_tables.h"

#include <algorithm>

#include "base/believable.h"
#include "base/numbers.h"
#include "base/type.h"

namespace economy {

DESCRIBE(PostcardRewardSetting) {
  type.FIELD(coinsRewardAsPercentageOfGameStart).FIELD(levelWithGameStartCost).FIELD(rewards);
}

DESCRIBE(PeriodicRewardSetting) {
  type.FIELD(coinsRewardAsPercentageOfGameStart).FIELD(frequencySeconds);
}
LIMITS(PeriodicRewardSetting, {"coinsRewardAsPercentageOfGameStart", 0, 1000});

DESCRIBE(ShopScaledCoinsSetting) {
  type.FIELD(level).FIELD(multiplier);
}
LIMITS(ShopScaledCoinsSetting, {"multiplier", 0, 1000});

DESCRIBE(BankruptcySettings) {
  type.FIELD(gameroundMin).FIELD(gameroundMax);
}

DESCRIBE(CollectionsRewardSettings) {
  type.FIELD(location).FIELD(resourcesName).FIELD(unlockLevel).FIELD(reward).FIELD(cardRarity).FIELD(specialEventId);
}

DESCRIBE(CollectionsCardList) {
  type.FIELD(level).FIELD(cards);
}

DESCRIBE(CollectionsSettings) {
  type.FIELD(amountOfCardsCollectedPerReward)
      .FIELD(rewardForCollectedCards)
      .FIELD(rewardForDuplicatedCards)
      .FIELD(percentagesOfRareCards)
      .FIELD(amountOfPointsInDuplicateMeter)
      .FIELD(packSizeMinMax)
      .FIELD(packAppearanceInLevelPercentage)
      .FIELD(collectedWeight)
      .FIELD(nonCollectedWeight)
      .FIELD(rarityWeight)
      .FIELD(cardCollectionPositions);
}

DESCRIBE(CollectionsSettings::Range) {
  type.FIELD(x).FIELD(y);
}

std::vector<SingleReward> RewardsAt(const RewardTable& table, int32_t position) {
  // Compares the position stored in the row, not the row's index, so tables may have gaps.
  const auto row = std::ranges::find(table, position, &TournamentRewardSetting::position);
  if (row == table.end()) return {};
  return row->rewards;
}

int32_t CollectionsSettings::PackSizeMin() const {
  // The bounds are stored as floats, and a fraction is cut off: 2.9 counts as 2.
  return base::Truncate<int32_t>(packSizeMinMax.x);
}

int32_t CollectionsSettings::PackSizeMax() const {
  return base::Truncate<int32_t>(packSizeMinMax.y);
}

int32_t CollectionsSettings::GetLastCardCollectionLevel() const {
  // Starting from 0 gives an empty list the answer 0. Lists for levels 3, 12 and 7 give 12.
  int32_t last = 0;
  for (const CollectionsCardList& list : cardCollectionPositions) last = std::max(last, list.level);
  return last;
}

}  // namespace economy
