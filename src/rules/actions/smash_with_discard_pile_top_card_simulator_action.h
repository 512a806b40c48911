#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

// The discard pile's top card is thrown against a blocker, and leaves the game.
class SmashWithDiscardPileTopCardSimulatorAction final : public SimulatorAction {
 public:
  SmashWithDiscardPileTopCardSimulatorAction(DuvedodozSimulator& simulator, CardPtr cardToSmash)
      : SimulatorAction(simulator), cardToSmash(std::move(cardToSmash)) {}

  std::string ToString() const override {
    return fmt::format("{} (CardToSmash = {}, ConsumedCard = {})", Name(), TextOf(cardToSmash), TextOf(consumedCard));
  }

 private:
  bool Execute() override {
    consumedCard = discardPile.SmashWithTopCard(cardToSmash);
    return true;
  }

  void OnUndo() override { discardPile.UndoSmashWithTopCard(consumedCard, cardToSmash); }

  CardPtr cardToSmash;
  CardPtr consumedCard;
};

}  // namespace rules
