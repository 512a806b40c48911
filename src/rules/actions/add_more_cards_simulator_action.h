/*
 * Deals a fixed amount of new cards into the stock pile, provided that the level allows it and the
 * pile is empty. The cards are kept in the action, so that an undo takes out the very same ones
 * and repeats the same two events as undone.
 */
#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

// Free cards for an empty stock pile, as an advertisement gives them.
class AddMoreCardsSimulatorAction final : public SimulatorAction {
 public:
  AddMoreCardsSimulatorAction(DuvedodozSimulator& simulator, int amount) : SimulatorAction(simulator), amount(amount) {}

  std::string ToString() const override {
    return fmt::format("{} (Cards = {}, CardsRewardOrigin = Egp)", Name(), TextOf(cards));
  }

 private:
  bool Execute() override {
    if (!simulator.LevelData().IsAdsMoreCardsAllowed() || !stockPile.IsEmpty()) return false;
    cards = simulator.CardGenerator().CreateRegularAndRiggedCards(amount, 0);
    stockPile.AddRange(cards);
    Publish(CardsAddedEvent{cards});
    Publish(CardsAddedToStockPileEvent(cards, CardRewardOrigin::Egp));
    return true;
  }

  void OnUndo() override {
    stockPile.RemoveRange(cards);
    // Taking the cards off the pile is not enough: the generator made them, so its deck gets them
    // back.
    simulator.CardGenerator().ReturnToDeck(cards);
    PublishUndo(CardsAddedEvent{cards});
    PublishUndo(CardsAddedToStockPileEvent(cards, CardRewardOrigin::Egp));
  }

  int amount;
  Cards cards;
};

}  // namespace rules
