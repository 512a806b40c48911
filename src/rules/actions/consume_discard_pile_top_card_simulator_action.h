#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

// The discard pile's top card leaves the game. With `drawCard`, a pile that this empties gets a new card.
class ConsumeDiscardPileTopCardSimulatorAction final : public SimulatorAction {
 public:
  ConsumeDiscardPileTopCardSimulatorAction(DuvedodozSimulator& simulator, bool drawCard)
      : SimulatorAction(simulator), drawCard(drawCard) {}

  std::string ToString() const override { return NameWith(consumedCard); }

 private:
  bool Execute() override {
    consumedCard = discardPile.ConsumeTopCard();
    const bool wasBooster = CardTypes{CardType::ColorBombCard, CardType::UfoCard}.Has(consumedCard->Type());
    if (drawCard) simulator.DrawCardIfEmpty(wasBooster ? DrawCardReason::Booster : DrawCardReason::Consumed);
    return true;
  }

  void OnUndo() override { discardPile.RestoreConsumedCard(consumedCard); }

  bool drawCard;
  CardPtr consumedCard;
};

}  // namespace rules
