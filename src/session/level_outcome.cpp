#include "session/level_outcome.h"

#include <algorithm>

#include "base/numbers.h"
#include "board/piles/stock_payout.h"
#include "contracts/economy/inventory_service.h"
#include "economy/inventory/cache_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "levels/data/level_data.h"
#include "player_data/settings/ftue_settings.h"
#include "rewards/level_end.h"
#include "rules/dealing/difficulty_management_module.h"
#include "rules/modules/stats_module.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "session/level_feature.h"

namespace session {
namespace {

using economy::RewardType;
using rewards::BooksOf;
using rules::DuvedodozSimulator;

template <class Question, class... Arguments>
int32_t SumOverFeatures(Question question, Arguments... arguments) {
  int32_t sum = 0;
  LevelFeature::TellEach([&](const LevelFeature& feature) { sum += (feature.*question)(arguments...); });
  return sum;
}

rules::Currency CoinsInThePurse() {
  return Services::Cache().GetCache(rules::CurrencyType::Coins);
}

int32_t StockCoins(const DuvedodozSimulator& simulator) {
  int32_t coins = 0;
  for (const rules::CardPtr& card : simulator.StockPile()) coins += board::GetCardReward(card);
  return coins * simulator.LevelData().Multiplier;
}

// The win that unlocks the tournaments already counts for them.
bool AreStarsWanted() {
  return LevelFeature::Any(&LevelFeature::CollectsStars) ||
         Settings::Ftue().tournamentsUnlockLevelIndex == Services::LevelProgression().LevelIndex() + 1;
}

void FillInWinRewards(EndGameData& data, const DuvedodozSimulator& simulator, int32_t levelRewardCoins) {
  const int32_t crowns = SumOverFeatures(&LevelFeature::WinCrowns, data.Reason) * simulator.LevelData().Multiplier;
  const int32_t coins = levelRewardCoins + data.CoinsEarnedFromStockpile + base::Low32(CoinsInThePurse().Amount());
  Rewards& rewards = data.LevelWonRewards;
  if (crowns > 0) {
    SetReward(rewards, RewardType::EndOfContentCrowns, crowns);
  } else {
    SetReward(rewards, RewardType::Energy, 1);
  }
  SetReward(rewards, RewardType::Stars, AreStarsWanted() ? simulator.RewardStars() : 0);
  SetReward(rewards, RewardType::Coins, coins);
  SetReward(rewards, RewardType::PiggyBankCoins,
            SumOverFeatures(&LevelFeature::PiggyBankCoinsFor, coins + simulator.RewardCoins(), data.Reason));
  SetReward(data.BonusLevelRewards, RewardType::Coins, simulator.RewardCoins());
}

void FillInQuitRewards(EndGameData& data, int32_t multiplier) {
  const int32_t stake = multiplier * base::Low32(Services::LevelProgression().LevelEntryFee().Amount());
  data.PiggyBankQuitCoins = SumOverFeatures(&LevelFeature::PiggyBankCoinsFor, stake, data.Reason);
  SetReward(data.LevelQuitRewards, RewardType::Coins,
            base::Low32(data.CoinsEarnedFromStreaks + data.CoinsEarnedFromCards));
  SetReward(data.LevelQuitRewards, RewardType::PiggyBankCoins, data.PiggyBankQuitCoins);
}

}  // namespace

void FillInStatistics(EndGameData& data, const DuvedodozSimulator& simulator) {
  data.TimesWildcardPlayed = simulator.NumberOfTimesWildcardUsed();
  data.TimesUndoPlayed = simulator.NumberOfTimesUndoUsed();
  data.TimesUsedBuyButton = simulator.NumberOfTimesBuyCardsUsed();
  data.TimesHoldPlayed = simulator.NumberOfTimesHoldUsed();
  data.TimesLollipopHammerUsed = simulator.NumberOfTimesLollipopUsed();

  const rules::Cards remaining = simulator.Tableau().GetRemainingCards();
  data.CardsLeftOnTableau = static_cast<int32_t>(remaining.size());
  data.CardsLeftFaceUpOnTableau =
      static_cast<int32_t>(std::ranges::count_if(remaining, [](rules::CardRef card) { return card->IsFacingUp(); }));
  data.CardsLeftInStockpile = simulator.StockPile().Count();
  data.StockPile.assign(simulator.StockPile().begin(), simulator.StockPile().end());

  data.Streaks = simulator.CompletedStreaks();
  data.CoinsEarnedFromStreaks = base::Low32(simulator.CoinsEarnedFromStreaks().Amount());
  data.CoinsEarnedFromCards = simulator.CoinsFromCollectedCards;
  data.CoinsEarnedFromStockpile = StockCoins(simulator);

  const rules::StatsModule& stats = simulator.StatsModule();
  data.NumberOfHoldSlotMisses = stats.NumberOfHoldSlotMisses;
  data.NumberOfTableauCardMisses = stats.TableauCardMisses;
  data.PregameBoostersUsed = stats.PregameBoostersUsed();
  if (const auto* rigging = simulator.DifficultyManagementModule()) data.RiggedCards = rigging->RiggedCards();
}

void FillInRewards(EndGameData& data, const DuvedodozSimulator& simulator, int32_t levelRewardCoins) {
  const levels::StartingGameOptions& options = *data.LevelData->StartingGameOptions;
  FillInWinRewards(data, simulator, levelRewardCoins);
  FillInQuitRewards(data, simulator.LevelData().Multiplier);
  if (options.StickerRewards) {
    for (const economy::SingleReward& sticker : *options.StickerRewards) data.StickerRewards[sticker.type] = sticker;
  }
  data.EndOfContentCurrentRound = SumOverFeatures(&LevelFeature::EndOfContentRound);
  LevelFeature::TellEach([&](const LevelFeature& feature) { feature.AddWinTokens(data, options.Multiplier); });
}

void KeepCoinsOfAbandonedLevel(const EndGameData& data) {
  const int64_t coins = CoinsInThePurse().Amount();
  if (coins < 1) return;
  economy::Deposit({{rules::ItemType::Coins, coins}}, BooksOf(data).CreateQuitLevelCoinsRewardContext(),
                   economy::noMark);
}

void EmptyThePurse() {
  Services::Inventory().GetCoins().SyncRealAndVisualizedBalance();
  Services::Cache().ClearCaches();
}

}  // namespace session
