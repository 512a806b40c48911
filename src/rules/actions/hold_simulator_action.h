/*
 * Moves the top card of the discard pile into the hold slot, if the level allows holding, the slot
 * is empty and the card is of a kind that can be held. IsPossible is static, so it can be asked
 * without making an action, and Execute asks it again before it changes anything.
 */
#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

// The discard pile's top card goes into the hold slot. A pile that this empties gets a new card.
class HoldSimulatorAction final : public SimulatorAction {
 public:
  using SimulatorAction::SimulatorAction;

  static bool CanBeHeld(CardRef card) {
    // Type() is asked only of a card that exists.
    return Is<IRegularCard>(card) || (card && CardTypes{CardType::SuitCard, CardType::WildCard}.Has(card->Type()));
  }
  static bool IsPossible(const DuvedodozSimulator& simulator) {
    const CardPtr card = simulator.DiscardPile().TopCard();
    if (!simulator.LevelData().IsHoldAllowed() || !simulator.HoldSlot().IsEmpty() || !card) return false;
    if (CanBeHeld(card)) return true;
    simulator.Logger().Info("You can only hold regular cards, suit cards or wildcards! Tried to hold card: " +
                            card->ToString());
    return false;
  }

  bool IsFreeToUndo() const override { return true; }
  std::string ToString() const override { return NameWith(heldCard); }

 private:
  bool Execute() override {
    if (!IsPossible(simulator)) return false;
    heldCard = discardPile.Pop();
    holdSlot.Hold(heldCard);
    // If the pile had a single card, it is empty now and one is drawn. Registered undos run before
    // OnUndo, so that card is off the pile again before the held one returns.
    simulator.DrawCardIfEmpty(DrawCardReason::HoldSlot);
    return true;
  }

  void OnUndo() override {
    // Checked before anything moves, so a mismatch leaves pile and slot as they are.
    if (!AreSameCard(holdSlot.CurrentlyHeldCard(), heldCard)) {
      throw base::Error(fmt::format("Invalid state! Held cart is {} and it should be {}",
                                    TextOf(holdSlot.CurrentlyHeldCard()), TextOf(heldCard)));
    }
    discardPile.Push(heldCard);
    holdSlot.UnHold(false);
  }

  CardPtr heldCard;
};

}  // namespace rules
