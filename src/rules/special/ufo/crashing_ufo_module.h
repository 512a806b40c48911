#pragma once

#include "rules/simulator/simulator_part.h"

namespace rules {

// Tells the views that the level has a crashed UFO.
class CrashingUfoModule final : public SimulatorModule {
 public:
  using SimulatorModule::SimulatorModule;

  void ActivateCrashingUfo() { Publish(CrashingUfoActivatedEvent{}); }
};

}  // namespace rules
