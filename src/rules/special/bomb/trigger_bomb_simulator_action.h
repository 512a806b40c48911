/*
 * Takes up to three cards out of the stock pile, then destroys the bomb itself. The removed cards
 * and their positions are kept as parallel lists, which the undo reads backwards to rebuild the
 * pile.
 */
#pragma once

#include "rules/actions/destroy_card_from_tableau_simulator_action.h"
#include "rules/special/bomb/bomb_card.h"

namespace rules {

// A bomb goes off and takes cards from the bottom of the stock pile. Before each, it passes over one booster.
class TriggerBombSimulatorAction final : public TableauCardAction<BombCard> {
 public:
  using TableauCardAction::TableauCardAction;

 private:
  bool Execute() override {
    Publish(BombCardTriggeredEvent{card});
    RemoveStockCards();
    Publish(removed);
    Run<DestroyCardFromTableauSimulatorAction>(card, DestroyCardReason::BombCard);
    return true;
  }

  void OnUndo() override {
    // Each position was noted after the earlier removals, so it fits only once the later cards are
    // back.
    for (size_t index = positions.size(); index-- > 0;) stockPile.AddAt(removed.Cards[index], positions[index]);
    PublishUndo(removed);
    PublishUndo(BombCardTriggeredEvent{card});
  }

  void RemoveStockCards() {
    int position = 0;
    while (std::ssize(positions) < BombCard::numStockPileCardsToRemove && position < stockPile.Count()) {
      // With booster, A, B, C, position moves to 1 and all three cards leave from there. With two
      // boosters in a row, the second is taken.
      if (IsBooster(stockPile[position]->Type())) ++position;
      // The booster just passed was the last card, so the bomb takes fewer than three.
      if (position == stockPile.Count()) return;
      removed.Cards.push_back(stockPile.RemoveCardAt(position));
      positions.push_back(position);
    }
  }

  CardsRemovedFromStockPileEvent removed;
  std::vector<int> positions;
};

}  // namespace rules
