/*
 * Reads the economy settings and answers questions about prices and rewards from them. Most
 * amounts derive from the entry fee: it is looked up by level, and boosters, periodic rewards and
 * postcards take a share of it. Methods without a level argument use the player's current main
 * level, so their results change as the player advances. The lookups for collections go through
 * one bounds-checked accessor and return a neutral value for an unknown set.
 */
#include "economy/settings/economy_settings.h"

#include <algorithm>

#include "base/believable.h"
#include "base/type.h"
#include "contracts/economy/scaled_coins.h"
#include "contracts/economy/stored_currency.h"
#include "economy/player_level.h"

namespace economy {
namespace {

using rules::Coins;
using rules::Currency;

// One and a half entry fees, for postcards that have no settings of their own.
constexpr float defaultPostcardShareOfGameStart = 1.5f;
// Past the last row of the shop table the multiplier goes on growing by the increment below for
// each full step of this many levels.
constexpr int32_t shopScaledCoinsLevelStep = 125;
constexpr float shopScaledCoinsMultiplierIncrement = 0.1f;

}  // namespace

SETTINGS_SECTION(EconomySettings);

DESCRIBE(EconomySettings) {
  type.FIELD(startingBalance)
      .FIELD(levelWonCoinsRewardFactorLow)
      .FIELD(levelWonCoinsRewardFactorHigh)
      .FIELD(LevelWonRewardPerRegularStockPileCardFactor)
      .FIELD(LevelWonRewardPerWildCardInStockPileFactor)
      .FIELD(LevelWonRewardPerBoosterCardInStockPileFactor)
      .FIELD(tableauStreakStartMultiplier)
      .FIELD(tableauStreakMaxMultiplier)
      .FIELD(tableauStreakMultiplierIncrement)
      .FIELD(streakRewardCoinsFactor)
      .FIELD(levelWonStarsReward)
      .FIELD(purchaseCoinsAmount)
      .FIELD(dailyBonusAmount)
      .FIELD(endGameNumberOfCardsWhenBuyingCards)
      .Set<&EconomySettings::SetTeamCreationCost>("teamCreationCost")
      .FIELD(cardBackReplacementReward)
      .FIELD(cardBackPartReplacementReward)
      .FIELD(periodicRewardSetting)
      .FIELD(CurrencyRewardCardRewardInScaledCoins)
      .FIELD(postcardRewardSettings)
      .FIELD(gameStartCostSettings)
      .FIELD(undoCostSettings)
      .FIELD(wildCardCostSettings)
      .FIELD(egpCostSettings)
      .FIELD(ufoCostSettings)
      .FIELD(colorBombCostSettings)
      .FIELD(plus2CostSettings)
      .FIELD(lollipopCostSettings)
      .FIELD(tournamentRewardSettings)
      .FIELD(episodeRaceTournamentRewardSettingsTier1)
      .FIELD(episodeRaceTournamentRewardSettingsTier2)
      .FIELD(episodeRaceTournamentRewardSettingsTier3)
      .FIELD(tugOfWarRewardSettings)
      .FIELD(tugOfWarTeamRewardSettings)
      .FIELD(diggingEventRewardSettings)
      .FIELD(bubblegumEventMilestoneRewardSettings)
      .FIELD(bubblegumEventRankRewardSettings)
      .FIELD(episodeChaseRewardSettings)
      .FIELD(diceRollTileRewardSettings)
      .FIELD(diceRollMilestoneRewardSettings)
      .FIELD(globeTrotterMilestoneRewardSettings)
      .FIELD(collectionsRewardSettings)
      .FIELD(collectionsSettings)
      .FIELD(shopScaledCoinsSettings)
      .FIELD(bankruptcySettings)
      .FIELD(coinsRequestRequestReward)
      .FIELD(coinsRequestDonationReward)
      .FIELD(teamFeedSeasonPassGiftReward)
      .FIELD(diggingEventTokenReplacementReward)
      .FIELD(diceRollTokenReplacementReward)
      .FIELD(hiLoTokenReplacementReward)
      .FIELD(zuradiZorodTokenReplacementReward);
}
LIMITS(EconomySettings, {"levelWonCoinsRewardFactorLow", 0, 20}, {"levelWonCoinsRewardFactorHigh", 0, 20});

// The cost arrives as a StoredCurrency but is kept as its value, which is why the description uses
// a setter for it and not a plain field.
void EconomySettings::SetTeamCreationCost(const StoredCurrency& cost) {
  teamCreationCost = cost.Value();
}

ILevelEconomy::Tuning EconomySettings::LevelTuning() const {
  // Filled by position, so the order has to follow that of Tuning; two multipliers swapped here
  // could compile unnoticed.
  return {endGameNumberOfCardsWhenBuyingCards, streakRewardCoinsFactor, tableauStreakStartMultiplier,
          tableauStreakMaxMultiplier, tableauStreakMultiplierIncrement};
}

Coins EconomySettings::GetGameStartCostForLevel(int32_t userLevelOrdinal) const {
  return {CalculateGameStartCost(gameStartCostSettings, userLevelOrdinal)};
}

Currency EconomySettings::GetGameStartCost() const {
  return GetGameStartCostForLevel(MainLevelOrdinal());
}

Currency EconomySettings::GetBoosterCost(const BoosterCosts& table, int32_t purchaseOrdinal) const {
  return GetBoosterCostForLevel(table, purchaseOrdinal, MainLevelOrdinal());
}

// The purchase comes before the level here, but after it in CalculateBoosterCost. Both are
// int32_t, so a mix-up would compile.
Currency EconomySettings::GetBoosterCostForLevel(const BoosterCosts& table, int32_t purchaseOrdinal,
                                                 int32_t levelOrdinal) const {
  // The fee is taken at the same level as the booster row. If the fee table has no row for it, the
  // fee is 0 and so is the booster, whatever its share.
  const int32_t gameStartCost = CalculateGameStartCost(gameStartCostSettings, levelOrdinal);
  return Coins{CalculateBoosterCost(table, levelOrdinal, gameStartCost, purchaseOrdinal)};
}

Currency EconomySettings::GetUndoCost(int32_t purchaseOrdinal) const {
  return GetBoosterCost(undoCostSettings, purchaseOrdinal);
}

Currency EconomySettings::GetWildCardCost(int32_t purchaseOrdinal) const {
  return GetBoosterCost(wildCardCostSettings, purchaseOrdinal);
}

Currency EconomySettings::GetEGPCost(int32_t purchaseOrdinal) const {
  return GetBoosterCost(egpCostSettings, purchaseOrdinal);
}

Currency EconomySettings::GetLollipopCost(int32_t purchaseOrdinal) const {
  return GetBoosterCost(lollipopCostSettings, purchaseOrdinal);
}

// The setting is in scaled coins, so the reward grows with the entry fee at the player's level;
// 1000 of them equal one fee.
Currency EconomySettings::GetCurrencyRewardCardReward() const {
  return Services::ScaledCoinsConversion().ConvertToCoinsForCurrentUserLevel(CurrencyRewardCardRewardInScaledCoins,
                                                                             rules::ItemType::ScaledCoins);
}

Currency EconomySettings::GetPeriodicRewardForLevel(int32_t levelOrdinal) const {
  // The fee becomes a Currency before it is multiplied, so the fraction is handled by that type
  // and not cut by ShareOf as for postcards. The setting is used as a plain factor: 0.5 gives half
  // the fee.
  return Currency(GetGameStartCostForLevel(levelOrdinal)) * periodicRewardSetting.coinsRewardAsPercentageOfGameStart;
}

EconomySettings::Rewards EconomySettings::GetPostcardReward(int32_t areaIndex) const {
  // An area without an entry, or a negative index, gets the default reward.
  if (areaIndex < 0 || areaIndex >= std::ssize(postcardRewardSettings)) return GetDefaultPostcardReward();
  const PostcardRewardSetting& postcard = postcardRewardSettings[areaIndex];
  // A copy, because the coins are inserted into it and the settings must stay as they are.
  Rewards rewards = postcard.rewards;
  // A share of 0 or less means that the postcard gives just its listed rewards, with no coin entry
  // of 0.
  if (postcard.coinsRewardAsPercentageOfGameStart > 0) {
    // The fee is that of the level stored with the postcard, not the player's, so the reward is
    // the same whenever it is earned. The default reward does follow the player's level.
    const Coins fee = GetGameStartCostForLevel(postcard.levelWithGameStartCost);
    // Coins go to the front of the list. A share of 1.5 at a fee of 250 gives 375.
    rewards.emplace(rewards.begin(), RewardType::Coins,
                    ShareOf(postcard.coinsRewardAsPercentageOfGameStart, fee.Amount));
  }
  return rewards;
}

EconomySettings::Rewards EconomySettings::GetDefaultPostcardReward() const {
  return {{RewardType::Coins, ShareOf(defaultPostcardShareOfGameStart, GetGameStartCost().Amount())},
          {RewardType::UfoPreGameBoosterTLB2, 1}};
}

float EconomySettings::GetShopScaledCoinsMultiplier(int32_t level) const {
  const ShopScaledCoinsSetting* row = RowForLevel(shopScaledCoinsSettings, level);
  // Below the first row, or with an empty table, shop scaled coins convert one to one.
  if (!row) return 1;
  // Compares positions, not levels: growth applies only to the row stored last, so the table must
  // be in ascending order of level for the highest row to grow.
  if (row != &shopScaledCoinsSettings.back()) return row->multiplier;
  // Whole steps only. If the last row has level 1000 and multiplier 2, level 1124 still gets 2,
  // and level 1300 has 300 / 125 = 2 steps and gets 2.2.
  const int64_t steps = (int64_t{level} - row->level) / shopScaledCoinsLevelStep;
  return row->multiplier + static_cast<float>(steps) * shopScaledCoinsMultiplierIncrement;
}

EconomySettings::Rewards EconomySettings::GetEpisodeRaceTournamentReward(int32_t tier, int32_t position) const {
  if (tier == 1) return RewardsAt(episodeRaceTournamentRewardSettingsTier1, position);
  if (tier == 2) return RewardsAt(episodeRaceTournamentRewardSettingsTier2, position);
  // Any tier other than 1 and 2 ends up here, not just 3.
  return RewardsAt(episodeRaceTournamentRewardSettingsTier3, position);
}

// Null for an index out of range, so callers must check. The pointer leads into the settings' own
// vector and holds only as long as that is not changed.
const CollectionsRewardSettings* EconomySettings::CollectionSet(int32_t index) const {
  return index >= 0 && index < GetCollectionsSetCount() ? &collectionsRewardSettings[index] : nullptr;
}

int32_t EconomySettings::GetCollectionCardsCount(int32_t setIndex) const {
  const auto* set = CollectionSet(setIndex);
  // -1 marks an unknown set, as distinct from 0 for a set without cards.
  return set ? static_cast<int32_t>(set->cardRarity.size()) : -1;
}

int32_t EconomySettings::GetUnlockedLevelForCollectionSet(int32_t setIndex) const {
  const auto* set = CollectionSet(setIndex);
  return set ? set->unlockLevel : -1;
}

SingleReward EconomySettings::GetRewardForCollectionSet(int32_t setIndex) const {
  const auto* set = CollectionSet(setIndex);
  return set ? set->reward : SingleReward();
}

std::optional<std::string> EconomySettings::GetLocationForCollectionSet(int32_t setIndex) const {
  const auto* set = CollectionSet(setIndex);
  // An unknown set and a set without a location look the same to the caller.
  return set ? set->location : std::nullopt;
}

std::optional<std::string> EconomySettings::GetResourcesNameForCollectionSet(int32_t setIndex) const {
  const auto* set = CollectionSet(setIndex);
  return set ? set->resourcesName : std::nullopt;
}

int32_t EconomySettings::GetCollectionCardRarity(int32_t setIndex, int32_t positionIndex) const {
  // This also covers an unknown set: its count is -1, which no position from 0 up is below. The
  // pointer used in the next line is therefore not null.
  if (positionIndex < 0 || positionIndex >= GetCollectionCardsCount(setIndex)) return 0;
  return CollectionSet(setIndex)->cardRarity[positionIndex];
}

int32_t EconomySettings::GetCollectionSpecialEventId(int32_t setIndex) const {
  const auto* set = CollectionSet(setIndex);
  // An unknown set gives 0 here, not -1 as for its card count and unlock level.
  return set ? set->specialEventId : 0;
}

std::vector<int32_t> EconomySettings::GetCardCollectionByPredefinedPackIndex(int32_t index) const {
  const auto& packs = collectionsSettings.cardCollectionPositions;
  // The index counts from the level that unlocks the first set: if that is 20, index 3 looks for
  // the pack of level 23. The match must be exact, unlike in RowForLevel, and the first of several
  // wins; without one the result is empty.
  const auto pack = std::ranges::find(packs, index + GetUnlockedLevelForCollectionSet(0), &CollectionsCardList::level);
  if (pack == packs.end()) return {};
  return pack->cards;
}

}  // namespace economy
