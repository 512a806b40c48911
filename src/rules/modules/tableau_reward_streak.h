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

  const IStreakSettings& settings;
  ICacheService& cache;
  float initialMultiplier;
  float multiplier;
};

}  // namespace rules
