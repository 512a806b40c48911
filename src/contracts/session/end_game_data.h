#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/ordered_map.h"
#include "base/time.h"
#include "contracts/economy/single_reward.h"
#include "contracts/levels/level_progression_service.h"
#include "rules/cards/card_fwd.h"
#include "rules/economy/item_transaction_context.h"
#include "rules/level/streak_settings.h"

namespace session {

using levels::FinishedGameReasonType;
using Rewards = base::OrderedMap<economy::RewardType, economy::SingleReward>;

// As analytics names it.
ENUM(GameEndReason, Victory = 0, QuitButton = 1, Cheat = 9);

// 0 for a type that is not among them.
int32_t AmountOf(const Rewards& rewards, economy::RewardType type);
// Replaces an earlier reward of that type.
void SetReward(Rewards& rewards, economy::RewardType type, int32_t amount);

// How a level has ended and what it pays. It is handed round as a shared_ptr, from the level to the home screen.
struct EndGameData {
  int32_t LevelWonCoins() const { return AmountOf(LevelWonRewards, economy::RewardType::Coins); }
  int32_t LevelQuitCoins() const { return AmountOf(LevelQuitRewards, economy::RewardType::Coins); }
  int32_t BonusLevelCoins() const { return AmountOf(BonusLevelRewards, economy::RewardType::Coins); }
  int32_t Stars() const { return AmountOf(LevelWonRewards, economy::RewardType::Stars); }
  int32_t Crowns() const { return AmountOf(LevelWonRewards, economy::RewardType::EndOfContentCrowns); }
  bool IsBonusLevel() const { return BonusLevelCoins() > 0; }
  // Won with the very last card of the stock.
  bool IsSuperSugarRush() const { return CardsLeftInStockpile == 0 && Reason == FinishedGameReasonType::Win; }
  GameEndReason ToGameEndReason() const;
  void SetRewardsTransaction(rules::ItemTransactionContext context) { TransactionContext = std::move(context); }

  // Filled whatever the reason: the lose popup shows what a win would have paid.
  Rewards LevelWonRewards;
  Rewards LevelQuitRewards;
  Rewards BonusLevelRewards;
  Rewards StickerRewards;
  FinishedGameReasonType Reason = FinishedGameReasonType::Undefined;

  int32_t TimesWildcardPlayed = 0;
  int32_t TimesUndoPlayed = 0;
  int32_t TimesUsedBuyButton = 0;
  int32_t TimesHoldPlayed = 0;
  base::TimeSpan MatchDuration{};
  int32_t CardsLeftOnTableau = 0;
  int32_t CardsLeftFaceUpOnTableau = 0;
  int32_t CardsLeftInStockpile = 0;
  std::vector<rules::StreakType> Streaks;
  int32_t CoinsEarnedFromStreaks = 0;
  int64_t CoinsEarnedFromCards = 0;
  int32_t CoinsEarnedFromStockpile = 0;

  int64_t GameRoundId = 0;
  int32_t LevelIndex = 0;
  int32_t LevelOrdinal = 0;
  // With the options that it was started with.
  std::shared_ptr<levels::LevelData> LevelData;
  levels::LevelDifficulty UserFacingLevelDifficulty{};
  bool Cheated = false;

  int32_t NumberOfHoldSlotMisses = 0;
  int32_t NumberOfTableauCardMisses = 0;
  std::vector<rules::ItemType> PregameBoostersUsed;
  int32_t PiggyBankQuitCoins = 0;
  int32_t EndOfContentCurrentRound = 0;
  int32_t TimesLollipopHammerUsed = 0;
  int32_t RiggedCards = 0;
  // The cards that were left in it.
  rules::Cards StockPile;
  // Under which the rewards of a win were booked.
  std::optional<rules::ItemTransactionContext> TransactionContext;
};

}  // namespace session
