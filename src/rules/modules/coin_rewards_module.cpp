#include "rules/modules/coin_rewards_module.h"

#include "rules/special/currency_reward/clear_currency_reward_card_simulator_action.h"

namespace rules {

CoinRewardsModule::CoinRewardsModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  const auto collect = [this] { CollectUncoveredCards(); };
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) {
    // A link has its own event, when both of its cards are gone.
    if (!IsLinkedCard(cleared.Card->Type())) CollectUncoveredCards();
  });
  On<SuitCardClearedEvent>(collect);
  On<LinkedCardsClearedEvent>(collect);
  On<CurrencyRewardCardClearedEvent>(collect);
  On<FlyingCardTriggeredEvent>(collect);
  On<HoldSlotGateStateEvent>([this](const HoldSlotGateStateEvent& gate) {
    // An undo announces open gates anew, and what was collected then could never be given back.
    if (gate.GateState == HoldSlotGateState::Unlocked && !this->simulator.IsUndoing()) CollectUncoveredCards();
  });
  On<CardDestroyedEvent>(collect);
}

void CoinRewardsModule::Start() {
  SetAmount(0);
  Publish(RewardCoinAmountChangedEvent{amount, amount});
  rewardCards = tableau.GetCardsOfType<CurrencyRewardCard>();
}

void CoinRewardsModule::SetAmount(int value) {
  const int old = std::exchange(amount, value);
  if (old != value) Publish(RewardCoinAmountChangedEvent{.OldAmount = old, .NewAmount = value});
}

void CoinRewardsModule::CollectUncoveredCards() {
  for (const auto& card : rewardCards) {
    if (tableau.IsOnTop(card)) Run<ClearCurrencyRewardCardSimulatorAction>(card);
  }
}

}  // namespace rules
