#pragma once

#include "rules/modules/star_rewards_module.h"
#include "rules/simulator/simulator_part.h"

namespace rules {

// Counts the cards that are cleared without a draw between them, and pays when they reach the streak's length.
class Streak final : public SimulatorModule {
 public:
  Streak(DuvedodozSimulator& simulator, StarRewardsModule& stars, ICacheService& cache);

  const Cards& CurrentStreakCards() const { return cards; }
  // How many cards complete the streak.
  int CurrentStreakLength() const { return settings.GetStreakLength(CompletedCount()); }
  int Multiplier() const { return multiplier; }
  // In the order of their completion.
  const std::vector<StreakType>& CompletedStreaks() const { return completedStreaks; }
  Currency CoinsEarned() const { return coinsEarned; }
  void ResetCoinsEarned() { coinsEarned = {}; }

 private:
  int CompletedCount() const { return static_cast<int>(completedStreaks.size()); }
  void Increase(const CardPtr& card);
  void OnCardDrawn(const CardDrawnEvent& drawn);
  void Complete(StreakType type);
  void UndoCompletion(StreakCompletedEvent completed);
  StreakReward CreateReward(StreakType type) const;
  void RegisterUndoOfCards();
  void AnnounceChange(bool isUndo) const;
  void ChangeMultiplier(int value);
  void CheckOpportunity();
  StreakOpportunityState FindOpportunity() const;

  const IStreakSettings& settings;
  StarRewardsModule& stars;
  ICacheService& cache;
  Cards cards;
  std::vector<StreakType> completedStreaks;
  Currency coinsEarned;
  int multiplier = initialMultiplierValue;
  int cardsInCompletedStreaks = 0;
  bool ufoBoosterActivating = false;
  StreakOpportunityState opportunity = StreakOpportunityState::None;
};

}  // namespace rules
