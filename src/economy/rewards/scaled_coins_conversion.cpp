/*
 * Turns scaled coins into real coins for a given player level and plugs that conversion into the
 * rewards service. Both resolve methods end in ConvertAmount, which rounds the result of Scale.
 * For instance, 500 ScaledCoins at an entry fee of 250 become 500 * 250 / 1000 = 125 coins.
 */
#include "economy/rewards/scaled_coins_conversion.h"

#include "base/numbers.h"
#include "economy/player_level.h"
#include "economy/settings/economy_settings.h"

namespace economy {
namespace {

constexpr float scaledCoinsPerEntryFee = 1000;

}  // namespace

// The loss of digits in single precision is part of the result.
float ScaledCoinsConverter::Scale(int64_t amount, int32_t level, rules::ItemType type) const {
  if (type == rules::ItemType::ScaledCoins) {
    // The product is formed in 64-bit integers and only then narrowed to float; converting the
    // factors first could change the digits.
    return static_cast<float>(amount * settings.GetGameStartCostForLevel(level).Amount) / scaledCoinsPerEntryFee;
  }
  if (type == rules::ItemType::ShopScaledCoins)
    return static_cast<float>(amount) * settings.GetShopScaledCoinsMultiplier(level);
  throw base::InvalidOperationError("Unsupported item type " + base::TextOf(type));
}

int64_t ScaledCoinsConverter::ConvertAmount(int64_t amount, int32_t userLevelOrdinal, rules::ItemType type) const {
  // Halves go to the even neighbour: at a fee of 250, 10 scaled coins give 2.5 and so 2, while 30
  // give 7.5 and so 8.
  return base::Truncate<int64_t>(base::RoundToEven(Scale(amount, userLevelOrdinal, type)));
}

int64_t ScaledCoinsConverter::ConvertAmountForCurrentUserLevel(int64_t amount, rules::ItemType type) const {
  return ConvertAmount(amount, MainLevelOrdinal(), type);
}

// Registers only once the rewards service is ready, checking again each frame.
base::Routine ScaledCoinsConversionService::Initialize() {
  while (!rewards.IsInitialized()) co_yield base::nextFrame;
  rewards.AddProvider(*this);
  isInitialized = true;
}

std::vector<SingleReward> ScaledCoinsConversionService::ResolveToClaim(const SingleReward& reward, int32_t level,
                                                                       InventoryItemReplacements&) {
  return {ResolveToDisplay(reward, level)};
}

SingleReward ScaledCoinsConversionService::ResolveToDisplay(const SingleReward& reward, int32_t level) {
  return {RewardType::Coins, base::Low32(ConvertAmount(reward.amount, level, ToItemType(reward.type)))};
}

}  // namespace economy
