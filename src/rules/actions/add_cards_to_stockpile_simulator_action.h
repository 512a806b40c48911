#pragma once

#include "rules/actions/simulator_action.h"

namespace rules {

struct StockpileCardInfo {
  CardPtr CardToAdd;
  // How many cards at least lie above a wildcard, where the pile has as many.
  int EarliestPositionForCard = 0;
};

// Boosters and rewards join the stock pile: wildcards and colour bombs at random, UFOs on top, all others at the
// bottom.
class AddCardsToStockpileSimulatorAction final : public SimulatorAction {
 public:
  AddCardsToStockpileSimulatorAction(DuvedodozSimulator& simulator, std::vector<StockpileCardInfo> cardsToAdd,
                                     std::vector<CardRewardOrigin> origins);
  AddCardsToStockpileSimulatorAction(DuvedodozSimulator& simulator, const Cards& cards, CardRewardOrigin origin);

  std::string ToString() const override;

 private:
  bool Execute() override;
  void OnUndo() override;
  int ChoosePosition(const StockpileCardInfo& info) const;
  std::pair<int, int> ColorBombRange() const;
  Cards AddedCards() const;

  std::vector<StockpileCardInfo> cardsToAdd;
  std::vector<CardRewardOrigin> origins;
  std::vector<int> positions;
};

}  // namespace rules
