#pragma once

#include "rules/simulator/simulator_part.h"

namespace rules {

// Pays for each cleared card a share of the level's entry cost, which grows until the player draws.
class TableauRewardStreak final : public SimulatorModule {
 public:
  TableauRewardStreak(DuvedodozSimulator& simulator, ICacheService& cache);

  float Multiplier() const { return multiplier; }

 private:
  void Reward(const CardPtr& card);
  void ChangeMultiplier(float value);

  ICacheService& cache;
  float entryCost;
  float initialMultiplier;
  float maxMultiplier;
  float increment;
  float multiplier;
};

}  // namespace rules
