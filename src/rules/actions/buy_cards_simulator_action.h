/*
 * Refills an empty stock pile, paid with an owned item or else with coins. Execute checks the
 * level, the pile and the means to pay before it changes anything; then it makes the cards, adds
 * them and pays. `bought` is both the published event and the action's memory, from which the undo
 * reads the cards and the old price.
 */
#pragma once

#include "rules/actions/booster_account.h"
#include "rules/actions/simulator_action.h"

namespace rules {

// More cards for an empty stock pile, for an item or for coins.
class BuyCardsSimulatorAction final : public SimulatorAction {
 public:
  BuyCardsSimulatorAction(DuvedodozSimulator& simulator, bool hasEgpEverBeenUsed)
      : SimulatorAction(simulator),
        bought{.HasEgpBeenUsed = hasEgpEverBeenUsed,
               .Multiplier = simulator.LevelData().Multiplier,
               .Discount = extraCards.Discount()} {}

  bool IsFreeToUndo() const override { return true; }
  std::string ToString() const override {
    return fmt::format("{} (Cards = {}, CardRewardOrigin = Egp)", Name(), TextOf(bought.Cards));
  }

 private:
  bool Execute() override {
    if (!simulator.LevelData().IsBuyMoreCardsAllowed() || !stockPile.IsEmpty()) return false;
    if (!extraCards.IsOwnedOrAffordable(simulator.BuyNewCardsCost())) return false;
    bought.Cards = CreateCards();
    stockPile.AddRange(bought.Cards);
    Pay();
    Publish(bought);
    Publish(CardsAddedToStockPileEvent(bought.Cards, CardRewardOrigin::Egp));
    return true;
  }

  void OnUndo() override {
    stockPile.RemoveRange(bought.Cards);
    simulator.CardGenerator().ReturnToDeck(bought.Cards);
    extraCards.Refund();
    // Only a purchase in coins has set a new price and filled in bought.Cost, so only then is
    // there an old price to put back.
    if (wasPaidInCoins) simulator.BuyNewCardsCost().SetCurrency(bought.Cost);
    PublishUndo(bought);
    PublishUndo(CardsAddedToStockPileEvent(bought.Cards, CardRewardOrigin::Egp));
  }

  // A player's very first purchase is sure to hold a card that fits.
  Cards CreateCards() const {
    CardGenerator& generator = simulator.CardGenerator();
    const int count = simulator.Settings().NumberOfCardsYouGetWhenYouBuyCards();
    return bought.HasEgpBeenUsed ? generator.CreateDifficultyManagedRiggedCards(simulator, count)
                                 : generator.CreateRegularAndRiggedCards(count, 1);
  }

  void Pay() {
    // Asked before anything is spent, and kept because the undo can no longer find it out from the
    // inventory.
    wasPaidInCoins = !extraCards.IsOwned();
    if (!wasPaidInCoins) {
      extraCards.Spend();
      return;
    }
    // Noted first, since the price is replaced below.
    bought.Cost = simulator.BuyNewCardsCost();
    extraCards.BuyAndSpend(bought.Cost);
    ++simulator.NumberOfTimesBuyCardsCosted;
    // When the counter goes from 0 to 1, the price is set to that of purchase number 2.
    simulator.BuyNewCardsCost().SetCurrency(
        simulator.GetItemCost(ItemType::ExtraCards, simulator.NumberOfTimesBuyCardsCosted + 1));
  }

  // Must stay above `bought`: members are built in the order of their declaration, and the
  // constructor asks this one for the discount that goes into `bought`.
  BoosterAccount extraCards{simulator, ItemType::ExtraCards};
  CardsBoughtEvent bought;
  bool wasPaidInCoins = false;
};

}  // namespace rules
