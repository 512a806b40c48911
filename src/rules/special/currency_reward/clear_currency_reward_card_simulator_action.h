/*
 * Collects an uncovered coin card: adds its worth to the coins, takes it off the tableau and
 * announces both stages. The undo puts the card back in its slot and takes the same worth away.
 */
#pragma once

#include "base/numbers.h"
#include "rules/actions/simulator_action.h"
#include "rules/modules/coin_rewards_module.h"
#include "rules/special/currency_reward/currency_reward_card.h"

namespace rules {

class ClearCurrencyRewardCardSimulatorAction final : public TableauCardAction<CurrencyRewardCard> {
 public:
  using TableauCardAction::TableauCardAction;

  std::string ToString() const override { return OpenEndedText(); }

 private:
  bool Execute() override {
    // A covered card is refused before any state has changed.
    if (!tableau.IsOnTop(card)) return false;
    coins.SetAmount(base::WrapAdd(coins.Amount(), Worth()));
    Publish(ClearingCurrencyRewardCardEvent{card, coins.Amount()});
    slotIndex = tableau.Remove(card);
    cleared = {card, coins.Amount()};
    Publish(cleared);
    Publish(CardActivatedEvent{card});
    return true;
  }

  void OnUndo() override {
    tableau.Add(card, slotIndex);
    // Worth is computed afresh, so the multiplier must not have changed. Since both sums wrap at
    // 32 bits, subtracting restores the exact amount even after an overflow.
    coins.SetAmount(base::WrapSubtract(coins.Amount(), Worth()));
    PublishUndo(cleared);
  }

  int32_t Worth() const {
    return base::WrapMultiply(simulator.LevelData().Multiplier, base::Low32(card->Reward().Amount()));
  }

  CoinRewardsModule& coins = simulator.GetModuleOrThrow<CoinRewardsModule>();
  CurrencyRewardCardClearedEvent cleared;
  int slotIndex = -1;
};

}  // namespace rules
