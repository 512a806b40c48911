/*
 * Takes a plus card off the tableau and slips newly generated cards into the stock pile. The event
 * object doubles as the memory of which cards were added, and undo uses it to pull them out of the
 * pile and hand them back to the generator's deck.
 */
#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/plus/plus_card.h"

namespace rules {

class ClearAPlusCardSimulatorAction final : public TableauCardAction<PlusCard> {
 public:
  // Without a reason it is not announced as an activation, and so is no turn.
  ClearAPlusCardSimulatorAction(DuvedodozSimulator& simulator, const std::shared_ptr<PlusCard>& card,
                                std::optional<ActivateCardReason> reason)
      : TableauCardAction(simulator, card), reason(reason), cleared{card} {}

  std::string ToString() const override { return OpenEndedText(); }

 private:
  bool Execute() override {
    // Nothing has been removed or generated yet, so a covered card is refused without a trace.
    if (!tableau.IsOnTop(card)) return false;
    slotIndex = tableau.Remove(card);
    const int count = card->NumberOfCardsToAdd();
    cleared.AddedCards = simulator.CardGenerator().CreateRegularAndOrRiggedCardsByLevelType(count, count);
    // Index 0 is the underside of the pile, so the cards already in it keep their place above the
    // new ones.
    stockPile.AddRangeAt(cleared.AddedCards, 0);
    Publish(cleared);
    if (reason) Publish(CardActivatedEvent{card, *reason});
    return true;
  }

  void OnUndo() override {
    tableau.Add(card, slotIndex);
    // The cards leave the pile before they go back to the deck, or they would be in both at once.
    stockPile.FindAndRemoveRange(cleared.AddedCards);
    simulator.CardGenerator().ReturnToDeck(cleared.AddedCards);
    PublishUndo(cleared);
    if (reason) PublishUndo(CardActivatedEvent{card, ActivateCardReason::User});
  }

  std::optional<ActivateCardReason> reason;
  PlusCardClearedEvent cleared;
  int slotIndex = -1;
};

}  // namespace rules
