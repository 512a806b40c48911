/*
 * Holds the star total, which begins at the level's multiplier without an event; later changes
 * through SetAmount publish one only if the value differs.
 */
#pragma once

#include "rules/simulator/simulator_part.h"

namespace rules {

// The stars that winning the level would give.
class StarRewardsModule final : public SimulatorModule {
 public:
  using SimulatorModule::SimulatorModule;

  void Start() override { amount = simulator.LevelData().Multiplier; }

  int Amount() const { return amount; }
  void SetAmount(int value) {
    const int old = std::exchange(amount, value);
    if (old != value) Publish(StarsAmountChangedEvent{.OldAmount = old, .NewAmount = value});
  }

 private:
  int amount = 0;
};

}  // namespace rules
