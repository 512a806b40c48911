/*
 * Answers a hit on a flying card with its flight, and deals out landing locations from a list
 * sorted once at the start. A counter marks the next free one.
 */
#include "rules/special/flying/flying_card_module.h"

#include "rules/special/flying/flying_card_triggered_simulator_action.h"

namespace rules {

FlyingCardModule::FlyingCardModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  On<BlockerTriggeredEvent>([this](const BlockerTriggeredEvent& triggered) {
    if (const auto card = Cast<FlyingBlockerCard>(triggered.Blocker)) {
      Run<FlyingCardTriggeredSimulatorAction>(card, triggered.OtherCardsTriggered, *this);
    }
  });
}

void FlyingCardModule::Start() {
  locations = tableau.GetCardsOfType<FlyingLocationCard>();
  // False sorts before true, so group 0 comes last: groups 2, 0, 1 become 1, 2, 0.
  std::ranges::stable_sort(
      locations, {}, [](const auto& location) { return std::pair(location->GroupId() == 0, location->GroupId()); });
}

CardPtr FlyingCardModule::TakeNextLocation() {
  // Only the counter moves, so locations must be returned in the reverse order of taking.
  if (nextLocation < locations.size()) return locations[nextLocation++];
  simulator.Logger().Error(fmt::format("FlyingCard failed to find a target location. Flying cards: {}, locations: {}",
                                       tableau.GetCardsOfType<FlyingBlockerCard>().size(), locations.size()));
  return nullptr;
}

}  // namespace rules
