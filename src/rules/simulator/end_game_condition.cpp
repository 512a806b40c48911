/*
 * Works out from the cards on the table whether the level counts as won. An ordinary level is won
 * once no card that needs clearing is left in the tableau, and a bonus level may also end by its
 * own rule. Within this class the search for moves serves that bonus rule alone, so being stuck
 * never ends an ordinary level.
 */
#include "rules/simulator/end_game_condition.h"

#include "rules/simulator/duvedodoz_simulator.h"

namespace rules {

void EndGameCondition::Check() {
  const bool won =
      OnlyCardsThatDoesNotNeedToBeClearedForTheWin() || (simulator.LevelData().IsBonus() && IsBonusLevelOver());
  // Started is written as well as Won, so each check replaces the state that was set before it.
  simulator.SetSimulatorState(won ? SimulatorState::Won : SimulatorState::Started);
}

bool EndGameCondition::HavePossibleMoves() const {
  const DiscardPile& discardPile = simulator.DiscardPile();
  const HoldSlot& holdSlot = simulator.HoldSlot();
  if (CanClearAnyCardOnto(discardPile.TopCard())) return true;
  // Holding the top card would bare the one beneath, so an empty slot is tested with the second
  // card. A filled slot can put its own card back on the pile.
  return holdSlot.IsEnabled() &&
         CanClearAnyCardOnto(holdSlot.IsEmpty() ? discardPile.SecondCard() : holdSlot.CurrentlyHeldCard());
}

bool EndGameCondition::OnlyCardsThatDoesNotNeedToBeClearedForTheWin() const {
  return !simulator.Tableau().Find([](const CardPtr& card) { return !DoesNotNeedToBeClearedForTheWin(card->Type()); });
}

bool EndGameCondition::IsBonusLevelOver() const {
  const auto isReward = [](const CardPtr& card) { return card->Type() == CardType::CurrencyRewardCard; };
  // Being stuck counts only when the stock pile is empty too, because a draw might still open a
  // move.
  return !simulator.Tableau().Find(isReward) || (simulator.StockPile().IsEmpty() && !HavePossibleMoves());
}

bool EndGameCondition::CanClearAnyCardOnto(CardRef lastDiscardedCard) const {
  const auto canBeActivated = [&](const CardPtr& card) { return simulator.CanBeActivatedOn(card, lastDiscardedCard); };
  return simulator.Tableau().FindOnTop(canBeActivated) != nullptr;
}

}  // namespace rules
