#pragma once

#include "rules/simulator/simulator_part.h"
#include "rules/special/flying/flying_cards.h"

namespace rules {

// Makes a flying card fly whenever it is hit, and hands out the locations, each once.
class FlyingCardModule final : public SimulatorModule {
 public:
  explicit FlyingCardModule(DuvedodozSimulator& simulator);

  void Start() override;
  // Null when none is left.
  CardPtr TakeNextLocation();
  void ReturnLocation() { --nextLocation; }

 private:
  std::vector<std::shared_ptr<FlyingLocationCard>> locations;
  size_t nextLocation = 0;
};

}  // namespace rules
