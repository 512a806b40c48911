/*
 * Marks one cannon as spawned and announces it, and reverses both on undo. The slot index is
 * looked up when the action is made, so both announcements carry the same place.
 */
#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/soda_cannon/soda_cannon_card.h"

namespace rules {

class SpawnSodaCannonSimulatorAction final : public SimulatorAction {
 public:
  SpawnSodaCannonSimulatorAction(DuvedodozSimulator& simulator, const std::shared_ptr<SodaCannonCard>& cannon)
      : SimulatorAction(simulator), spawning{cannon, tableau.GetSlotIndex(cannon)} {}

  std::string ToString() const override { return NameWith(spawning.SodaCannonCard); }

 private:
  bool Execute() override {
    spawning.SodaCannonCard->SetSpawned(true);
    Publish(spawning);
    return true;
  }

  void OnUndo() override {
    spawning.SodaCannonCard->SetSpawned(false);
    PublishUndo(spawning);
  }

  SodaCannonSpawningEvent spawning;
};

}  // namespace rules
