/*
 * Works out how long a level's next streak is and what it pays. The number of completed streaks
 * picks a length from the repeating list, the length picks a definition, and the definition,
 * multiplier and streak type make the reward. Coin amounts and tableau multipliers come from the
 * economy's tuning, not from this section.
 */
#include "player_data/settings/streak_settings.h"

#include <fmt/core.h>

#include "base/believable.h"
#include "base/errors.h"
#include "base/type.h"
#include "contracts/economy/level_economy.h"

namespace player_data {
namespace {

economy::ILevelEconomy::Tuning Tuning() {
  return Settings::Get<economy::ILevelEconomy>().LevelTuning();
}

}  // namespace

SETTINGS_SECTION(StreakSettings);

DESCRIBE(StreakDefinition) {
  type.FIELD(streakLength).FIELD(rewardType).FIELD(bonusCheering).FIELD(starsReward);
}

DESCRIBE(StreakSettings) {
  type.FIELD(hintEnabled).FIELD(streakDefinitions).FIELD(defaultStreakLengths);
}
// Both lists are needed for a lookup: one gives the length, the other what it pays.
LIMITS(StreakSettings, base::NotEmpty("streakDefinitions"), base::NotEmpty("defaultStreakLengths"));

float StreakSettings::TableauStreakStartMultiplier() const {
  return Tuning().tableauStreakStartMultiplier;
}

float StreakSettings::TableauStreakMaxMultiplier() const {
  return Tuning().tableauStreakMaxMultiplier;
}

float StreakSettings::TableauStreakMultiplierIncrement() const {
  return Tuning().tableauStreakMultiplierIncrement;
}

int32_t StreakSettings::GetStreakLength(int32_t completedStreaks) const {
  if (defaultStreakLengths.empty()) throw base::InvalidOperationError("The streak settings have no lengths.");
  // With lengths 5, 6 and 7, four completed streaks give 4 % 3 = 1, hence 6. The check above
  // prevents a modulo by zero. The count must not be negative, as the size makes this an unsigned
  // modulo.
  return defaultStreakLengths[completedStreaks % defaultStreakLengths.size()];
}

const StreakDefinition& StreakSettings::GetStreakDefinition(int32_t completedStreaks) const {
  const int32_t length = GetStreakLength(completedStreaks);
  for (const StreakDefinition& definition : streakDefinitions) {
    // Should two definitions share a length, the first one counts.
    if (definition.streakLength == length) return definition;
  }
  throw base::InvalidOperationError(fmt::format("The streak settings don't define a streak of {} cards.", length));
}

rules::StreakRewardType StreakSettings::GetStreakRewardType(int32_t completedStreaks) const {
  return GetStreakDefinition(completedStreaks).rewardType;
}

rules::StreakReward StreakSettings::GetStreakReward(int32_t completedStreaks, rules::StreakType streakType,
                                                    int32_t multiplier) const {
  const StreakDefinition& definition = GetStreakDefinition(completedStreaks);
  rules::StreakReward reward{.RewardType = definition.rewardType};
  if (streakType != rules::StreakType::Simple) {
    // Raised before the amounts are computed, so coins and stars both get it. With 2 stars and a
    // multiplier of 3, a simple streak pays 6 stars, another type 6 times streakMultiplierValue.
    // Bonus cheering is likewise kept from simple streaks.
    multiplier *= rules::streakMultiplierValue;
    reward.BonusCheering = definition.bonusCheering;
  }
  // Coins depend on the reward type, but the stars below are paid whatever it is.
  if (definition.rewardType == rules::StreakRewardType::Coins) {
    reward.CoinsReward =
        Settings::Get<economy::ILevelEconomy>().GetGameStartCost() * Tuning().streakRewardCoinsFactor * multiplier;
  }
  reward.StarsReward = definition.starsReward * multiplier;
  return reward;
}

}  // namespace player_data
