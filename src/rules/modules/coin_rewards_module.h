#pragma once

#include "rules/simulator/simulator_part.h"

namespace rules {

// Collects each coin card as soon as it is uncovered, and keeps their sum.
class CoinRewardsModule final : public SimulatorModule {
 public:
  explicit CoinRewardsModule(DuvedodozSimulator& simulator);

  void Start() override;

  int Amount() const { return amount; }
  void SetAmount(int value);

 private:
  void CollectUncoveredCards();

  int amount = 0;
  std::vector<std::shared_ptr<CurrencyRewardCard>> rewardCards;
};

}  // namespace rules
