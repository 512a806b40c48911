#pragma once

#include "rules/cards/wildcard.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_module.h"
#include "rules/special/plus/clear_a_plus_card_simulator_action.h"

namespace rules {

// The squatter leaves the tableau as a plus card does, and pushes the held card onto the discard pile.
class ClearHoldSlotSquatterCardSimulatorAction final : public TableauCardAction<HoldSlotSquatterCard> {
 public:
  ClearHoldSlotSquatterCardSimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<HoldSlotSquatterCard> card,
                                           bool isClearedCardOnDiscardPile)
      : TableauCardAction(simulator, std::move(card)), isClearedCardOnDiscardPile(isClearedCardOnDiscardPile) {}

  std::string ToString() const override { return OpenEndedText(); }

 private:
  bool Execute() override {
    heldCard = holdSlot.CurrentlyHeldCard();
    if (heldCard) {
      wentUnderTopCard = GoesUnderTopCard();
      discardPile.Push(heldCard);
      if (wentUnderTopCard) discardPile.SwapTopCards();
      holdSlot.UnHold(false);
    }
    Run<ClearAPlusCardSimulatorAction>(card, std::nullopt);
    return true;
  }

  void OnUndo() override {
    if (!heldCard) return;
    if (wentUnderTopCard) discardPile.SwapTopCards();
    holdSlot.Hold(discardPile.Pop());
  }

  // A booster at work stays on top, because it is taken off the pile next. So does the card that was just cleared,
  // unless a wildcard is the better one to play on.
  bool GoesUnderTopCard() const {
    const CardPtr top = discardPile.TopCard();
    return (top && IsCardDestroyer(top->Type())) || (isClearedCardOnDiscardPile && !Is<Wildcard>(heldCard));
  }

  bool isClearedCardOnDiscardPile;
  CardPtr heldCard;
  bool wentUnderTopCard = false;
};

// The squatter of a mystery card moves in as a move of its own. Undoing it undoes the move before it too.
class DelayedClearHoldSlotSquatterCardSimulatorAction final : public TableauCardAction<ICard> {
 public:
  using TableauCardAction::TableauCardAction;

  std::string ToString() const override { return OpenEndedText(); }

 private:
  bool Execute() override {
    simulator.GetModuleOrThrow<HoldSlotSquatterModule>().ClearSquatterAfterClearingCard(false);
    return true;
  }

  void OnUndo() override { simulator.UndoLastAction(); }
};

// The hammer knocks the squatter out of the hold slot.
class DestroyHoldSlotSquatterInHoldSlotSimulatorAction final : public SimulatorAction {
 public:
  using SimulatorAction::SimulatorAction;

  std::string ToString() const override { return Name() + ")"; }

 private:
  bool Execute() override {
    holdSlot.SetEnabled(true);
    Publish(HoldSlotSquatterDestroyEvent{});
    return true;
  }

  void OnUndo() override {
    holdSlot.SetEnabled(false);
    PublishUndo(HoldSlotSquatterDestroyEvent{});
  }
};

}  // namespace rules
