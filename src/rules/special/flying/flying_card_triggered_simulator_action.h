#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/flying/flying_card_module.h"

namespace rules {

// The flight. The card keeps its slot, and the slot itself moves: onto the location, above all that lies there.
class FlyingCardTriggeredSimulatorAction final : public TableauCardAction<FlyingBlockerCard> {
 public:
  FlyingCardTriggeredSimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<FlyingBlockerCard> card,
                                     const Cards& otherCardsTriggered, FlyingCardModule& module);

 private:
  bool Execute() override;
  void OnUndo() override;
  void MoveSlotOntoLocation();
  void MoveSlotBack();
  void LiftSlot();
  void LayOn(int slot);
  void LayOnCoverOfLocation(int slot);
  int LandingLayer() const;
  bool IsIgnored(int slot) const;

  FlyingCardModule& module;
  TableauLayout& layout;
  // Of the other flying cards that the same blast is about to send off.
  std::vector<int> slotsToIgnore;
  CardPtr location;
  int ownSlot = -1;
  int locationSlot = -1;
  TableauSlot slotBefore;
  RankAndSuit faceBefore;
};

}  // namespace rules
