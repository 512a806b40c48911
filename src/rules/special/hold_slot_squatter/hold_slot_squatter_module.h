#pragma once

#include "rules/simulator/simulator_part.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_card.h"

namespace rules {

// Moves the level's one squatter into the hold slot. Three steps of a streak in a row drive it out again.
class HoldSlotSquatterModule final : public SimulatorModule {
 public:
  explicit HoldSlotSquatterModule(DuvedodozSimulator& simulator);

  void Start() override;
  HoldSlotSquatterState State() const { return state; }
  // Does nothing unless the squatter lies uncovered on the tableau.
  void ClearSquatterAfterClearingCard(bool isClearedCardOnDiscardPile);

 private:
  void OnCardActivated(CardType type);
  void OnStreakChanged(const StreakChangedEvent& streak);
  void OnHammered();
  void Advance();
  void Enter(HoldSlotSquatterState next);
  void Return();
  void Propagate();

  std::shared_ptr<HoldSlotSquatterCard> squatter;
  HoldSlotSquatterState state = HoldSlotSquatterState::Inactive;

  std::vector<HoldSlotSquatterState> prevStates;
};

}  // namespace rules
