/*
 * Holds the game's prices and rewards as tables and numbers, and answers for a level, a purchase,
 * a position or a card set. The entry fee is the base of much of it: booster costs, the periodic
 * reward and the coins for an area are shares of it, so a change to gameStartCostSettings moves
 * them too. The event rewards are instead looked up by position through RewardsAt. The class has
 * no field for derived values, so a replaced table counts from the next call on.
 */
#pragma once

#include "contracts/economy/level_economy.h"
#include "contracts/settings.h"
#include "economy/settings/cost_tables.h"
#include "economy/settings/reward_tables.h"
#include "rules/economy/currency.h"

namespace economy {

// Named only by reference in this header, so a declaration is enough and its definition need not
// be included.
struct StoredCurrency;

// The tuning of the game's economy. It begins as shipped, and the catalog replaces its tables while the game runs.
// Where no level is named, a cost is that of the player's main level.
class EconomySettings : public ILevelEconomy {
 public:
  using BoosterCosts = std::vector<BoosterCostSetting>;
  using Rewards = std::vector<SingleReward>;

  static void Describe(base::Describing<EconomySettings>& type);

  Tuning LevelTuning() const override;

  // Returns Coins rather than Currency, so callers read the Amount field here but call Amount() on
  // the other costs.
  rules::Coins GetGameStartCostForLevel(int32_t userLevelOrdinal) const;
  rules::Currency GetGameStartCost() const override;
  // Of the n-th purchase in one round.
  rules::Currency GetBoosterCost(const BoosterCosts& table, int32_t purchaseOrdinal) const;
  // Ordinals count from 1 within a round, and the level decides which entry fee the cost is a
  // share of.
  rules::Currency GetBoosterCostForLevel(const BoosterCosts& table, int32_t purchaseOrdinal,
                                         int32_t levelOrdinal) const;
  rules::Currency GetUndoCost(int32_t purchaseOrdinal) const override;
  rules::Currency GetWildCardCost(int32_t purchaseOrdinal) const override;
  rules::Currency GetEGPCost(int32_t purchaseOrdinal) const override;
  rules::Currency GetLollipopCost(int32_t purchaseOrdinal) const override;
  // This and the next two getters pass ordinal 1 every time, so their price stays that of a first
  // purchase, and any growth set in their tables has no effect here.
  rules::Currency GetColorBombCost() const { return GetBoosterCost(colorBombCostSettings, 1); }
  rules::Currency GetUfoCost() const { return GetBoosterCost(ufoCostSettings, 1); }
  rules::Currency GetPlus2Cost() const { return GetBoosterCost(plus2CostSettings, 1); }

  // A plain number of coins, as is the daily bonus: neither grows with the entry fee.
  rules::Currency PurchaseCoins() const { return rules::Coins{purchaseCoinsAmount}; }
  rules::Currency DailyBonus() const { return rules::Coins{dailyBonusAmount}; }
  rules::Currency GetCurrencyRewardCardReward() const override;
  // The fee times the setting's factor, with the fraction cut off: a fee of 151 and a factor of
  // 2.5 make 377.5, which pays 377.
  rules::Currency GetPeriodicRewardForLevel(int32_t levelOrdinal) const;
  int32_t GetPeriodicRewardFrequencySeconds() const { return periodicRewardSetting.frequencySeconds; }
  // The default reward for an area that has none of its own.
  Rewards GetPostcardReward(int32_t areaIndex) const;
  // Worth one and a half entry fees and a booster: at a fee of 151 that is 226 coins and one
  // UfoPreGameBoosterTLB2.
  Rewards GetDefaultPostcardReward() const;
  // Past the last row it goes on growing.
  float GetShopScaledCoinsMultiplier(int32_t level) const;

  // The list is returned by value, so a caller may keep it after the table has been replaced. A
  // position without a row yields an empty list, not an error.
  Rewards GetTournamentReward(int32_t position) const { return RewardsAt(tournamentRewardSettings, position); }
  Rewards GetEpisodeRaceTournamentReward(int32_t tier, int32_t position) const;
  Rewards GetTugOfWarReward(int32_t position) const { return RewardsAt(tugOfWarRewardSettings, position); }
  Rewards GetTugOfWarTeamReward(int32_t position) const { return RewardsAt(tugOfWarTeamRewardSettings, position); }
  Rewards GetDiggingEventReward(int32_t stage) const { return RewardsAt(diggingEventRewardSettings, stage); }
  Rewards GetBubblegumEventMilestoneReward(int32_t milestone) const {
    return RewardsAt(bubblegumEventMilestoneRewardSettings, milestone);
  }
  Rewards GetBubblegumEventRankReward(int32_t rank) const { return RewardsAt(bubblegumEventRankRewardSettings, rank); }
  Rewards GetDiceRollMilestoneReward(int32_t milestone) const {
    return RewardsAt(diceRollMilestoneRewardSettings, milestone);
  }
  Rewards GetDiceRollTileReward(int32_t tile) const { return RewardsAt(diceRollTileRewardSettings, tile); }
  Rewards GetGlobeTrotterMilestoneReward(int32_t milestone) const {
    return RewardsAt(globeTrotterMilestoneRewardSettings, milestone);
  }

  // For a set that doesn't exist, counts and levels are -1 and all else is empty.
  int32_t GetCollectionsSetCount() const { return static_cast<int32_t>(collectionsRewardSettings.size()); }
  int32_t GetCollectionCardsCount(int32_t setIndex) const;
  int32_t GetUnlockedLevelForCollectionSet(int32_t setIndex) const;
  SingleReward GetRewardForCollectionSet(int32_t setIndex) const;
  // Empty also for an existing set that has no location, so an empty result doesn't prove that the
  // set is missing.
  std::optional<std::string> GetLocationForCollectionSet(int32_t setIndex) const;
  std::optional<std::string> GetResourcesNameForCollectionSet(int32_t setIndex) const;
  int32_t GetCollectionCardRarity(int32_t setIndex, int32_t positionIndex) const;
  int32_t GetCollectionSpecialEventId(int32_t setIndex) const;
  std::vector<int32_t> GetCardCollectionByPredefinedPackIndex(int32_t index) const;

  int32_t startingBalance = 5000;
  // These factors and multipliers are shares of the entry fee.
  float levelWonCoinsRewardFactorLow = 1.05f;
  // At a fee of 1000 the low and high factors stand for 1050 and 1100 coins. A win thus returns
  // its fee and only 50 to 100 more, and one loss eats the gain of ten to twenty wins.
  float levelWonCoinsRewardFactorHigh = 1.1f;
  float LevelWonRewardPerRegularStockPileCardFactor = 0.01f;
  float LevelWonRewardPerWildCardInStockPileFactor = 0.05f;
  float LevelWonRewardPerBoosterCardInStockPileFactor = 0.06f;
  // Nine increments lead from the start to the maximum, 0.001 + 9 × 0.001 = 0.01, which at a fee
  // of 1000 is from 1 coin to 10.
  float tableauStreakStartMultiplier = 0.001f;
  float tableauStreakMaxMultiplier = 0.01f;
  float tableauStreakMultiplierIncrement = 0.001f;
  float streakRewardCoinsFactor = 0.04f;
  int32_t levelWonStarsReward = 1;
  int32_t purchaseCoinsAmount = 1000;
  int32_t dailyBonusAmount = 3000;
  int32_t endGameNumberOfCardsWhenBuyingCards = 5;
  rules::Currency teamCreationCost = rules::Coins{1500};
  SingleReward cardBackReplacementReward{RewardType::FreeEntry, 10};
  SingleReward cardBackPartReplacementReward{RewardType::FreeEntry, 3};
  PeriodicRewardSetting periodicRewardSetting;
  // A scaled coin is a thousandth of the entry fee, so 100 of them are a tenth: 25 coins at a fee
  // of 250.
  int32_t CurrencyRewardCardRewardInScaledCoins = 100;
  // An area's index is the index of its row. A row with a share of 2 and a fee of 150 puts 300
  // coins ahead of its other rewards.
  std::vector<PostcardRewardSetting> postcardRewardSettings;

  // The row {10, 200, 5, 20} asks 200 from level 10 and 20 more after every 5 levels: 220 at level
  // 15, 260 at level 27. A level below all rows costs 0 and logs an error.
  std::vector<GameStartCostSetting> gameStartCostSettings;
  // The row {1, 0.5, 0.25, 3} at a fee of 1000 asks 500, then 625, then 781, and stays there from
  // the third purchase on.
  BoosterCosts undoCostSettings;
  BoosterCosts wildCardCostSettings;
  BoosterCosts egpCostSettings;
  BoosterCosts ufoCostSettings;
  BoosterCosts colorBombCostSettings;
  BoosterCosts plus2CostSettings;
  BoosterCosts lollipopCostSettings;

  RewardTable tournamentRewardSettings;
  RewardTable episodeRaceTournamentRewardSettingsTier1;
  RewardTable episodeRaceTournamentRewardSettingsTier2;
  RewardTable episodeRaceTournamentRewardSettingsTier3;
  RewardTable tugOfWarRewardSettings;
  RewardTable tugOfWarTeamRewardSettings;
  RewardTable diggingEventRewardSettings;
  RewardTable bubblegumEventMilestoneRewardSettings;
  RewardTable bubblegumEventRankRewardSettings;
  RewardTable episodeChaseRewardSettings;
  RewardTable diceRollTileRewardSettings;
  RewardTable diceRollMilestoneRewardSettings;
  RewardTable globeTrotterMilestoneRewardSettings;

  std::vector<CollectionsRewardSettings> collectionsRewardSettings;
  CollectionsSettings collectionsSettings;
  // Between rows the multiplier stays that of the lower one. If the last row is {100, 1.5}, it
  // holds up to level 224 and becomes 1.6 at 225.
  std::vector<ShopScaledCoinsSetting> shopScaledCoinsSettings;
  BankruptcySettings bankruptcySettings;
  SingleReward coinsRequestRequestReward{RewardType::ScaledCoins, 100};
  SingleReward coinsRequestDonationReward{RewardType::ScaledCoins, 10};
  SingleReward teamFeedSeasonPassGiftReward{RewardType::ScaledCoins, 100};
  SingleReward diggingEventTokenReplacementReward{RewardType::FreeEntry, 10};
  SingleReward diceRollTokenReplacementReward{RewardType::FreeEntry, 10};
  SingleReward hiLoTokenReplacementReward{RewardType::FreeEntry, 10};
  SingleReward zuradiZorodTokenReplacementReward{RewardType::ScaledCoins, 25};

 private:
  void SetTeamCreationCost(const StoredCurrency& cost);
  // The pointer leads into the table of sets, so it must not be kept beyond a replacement of that
  // table.
  const CollectionsRewardSettings* CollectionSet(int32_t index) const;
};

}  // namespace economy

// Makes these settings available as Settings::Economy(). It stands outside the namespace, hence
// the qualified type.
SETTINGS_GETTER(Economy, economy::EconomySettings)
