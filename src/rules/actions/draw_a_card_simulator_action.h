/*
 * Moves the stock pile's top card face up onto the discard pile, and on undo face down back again.
 * On request it first reports the plays that the player has passed over. An empty stock pile makes
 * the action fail without any change.
 */
#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/cards/wildcard.h"
#include "rules/dealing/rigged_regular_card.h"

namespace rules {

// The stock pile's top card is turned onto the discard pile. A rigged card keeps its value when that is undone.
class DrawACardSimulatorAction final : public SimulatorAction {
 public:
  DrawACardSimulatorAction(DuvedodozSimulator& simulator, DrawCardReason reason, bool checkForMissedOpportunity)
      : SimulatorAction(simulator), reason(reason), checkForMissedOpportunity(checkForMissedOpportunity) {}

  const CardPtr& DrawnCard() const { return drawnCard; }
  std::string ToString() const override {
    return fmt::format("{} (Card = {}, Reason = {} CheckForMissedOpportunity = {})", Name(), TextOf(drawnCard),
                       base::TextOf(reason), checkForMissedOpportunity ? "True" : "False");
  }

 private:
  bool Execute() override {
    if (stockPile.IsEmpty()) return false;
    // Has to run before the push, as the tableau is compared with the card that the player saw on
    // top until now.
    if (checkForMissedOpportunity) ReportMissedOpportunities();
    drawnCard = stockPile.Pop();
    // The rigging is done only at the draw, but before the card is pushed and announced, so that
    // listeners to CardDrawnEvent meet the finished card. The undo does not touch it.
    if (auto* rigged = As<RiggedRegularCard>(drawnCard))
      rigged->DoRigging(simulator.CardGenerator(), simulator.EventBus());
    if (Is<Wildcard>(drawnCard)) Publish(WildcardPlayedEvent{drawnCard});
    discardPile.Push(drawnCard);
    SetIsFacingUp(drawnCard, true, simulator.EventBus());
    Publish(CardDrawnEvent{drawnCard, reason});
    Publish(CardMovedEvent{});
    return true;
  }

  void OnUndo() override {
    const CardPtr card = discardPile.Pop();
    // A mismatch is only logged. The card that really lay on top goes back to the stock pile, not
    // the expected one.
    if (!AreSameCard(card, drawnCard)) {
      simulator.Logger().Error(
          fmt::format("Invalid state! Top card on discard pile is {}. Expected {}.", TextOf(card), TextOf(drawnCard)));
    }
    if (Is<Wildcard>(drawnCard)) PublishUndo(WildcardPlayedEvent{drawnCard});
    stockPile.Push(card);
    SetIsFacingUp(card, false, simulator.EventBus());
    PublishUndo(CardDrawnEvent{card, DrawCardReason::Draw});
  }

  void ReportMissedOpportunities() const {
    if (const CardPtr top = discardPile.TopCard()) {
      const CardPtr missed =
          tableau.FindOnTop([&](const CardPtr& card) { return simulator.CanBeActivatedOn(card, top); });
      // At most one card is reported, even if several would fit.
      if (missed) Publish(MissedOpportunityToPlayCardEvent{missed});
    }
    // Stands outside the check above, so it is also asked when the discard pile is empty.
    if (holdSlot.ShouldBePlayed()) Publish(MissedOpportunityToUseHoldSlotEvent{});
  }

  DrawCardReason reason;
  bool checkForMissedOpportunity;
  CardPtr drawnCard;
};

}  // namespace rules
