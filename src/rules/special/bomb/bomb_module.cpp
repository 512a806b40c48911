/*
 * On every tick, counts down the bombs whose ticking flag is set, then sets off those that have
 * reached 0. RefreshTicking derives the flags from what lies uncovered, and both the countdown and
 * the warnings go by them. Warnings hold no state of their own: WarnStockpile rebuilds them from
 * the timers after ticks, stock changes and undos. While delayActivation is set, flags stay frozen
 * and due bombs wait until StickyHandCardActivatingEvent releases them.
 */
#include "rules/special/bomb/bomb_module.h"

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/bomb/trigger_bomb_simulator_action.h"
#include "rules/special/sticky_hand/sticky_hand_card.h"

namespace rules {

BombModule::BombModule(DuvedodozSimulator& simulator) : TickingModule(simulator) {
  const auto warn = [this] { WarnStockpile(); };
  On<CardsAddedToStockPileEvent>([this](const CardsAddedToStockPileEvent& added) { OnCardsAddedToStockpile(added); });
  On<CardsAddedToStockpileAnimFinishedEvent>(warn);
  OnUndo<CardDrawnEvent>(warn);
  OnUndo<CardActivatedEvent>([this] {
    // The flags are worked out again from the restored tableau, and before the warning, which
    // skips bombs that do not tick.
    RefreshTicking();
    WarnStockpile();
  });
  OnUndo<BombCardTickedEvent>(warn);
  OnUndo<ColorBombActivatingEvent>(warn);
  OnUndo<CardsAddedToStockPileEvent>(warn);
  On<StickyHandCardActivatingEvent>([this] {
    delayActivation = false;
    ExplodeDueBombs();
  });
}

void BombModule::Start() {
  TickingModule::Start();
  Publish(LoadMaterialEvent{});
  RefreshTicking();
}

void BombModule::DoTick() {
  // Registered ahead of the timer changes, so that an undo in reverse order reaches it after the
  // timers are back, and its warning shows the old values.
  simulator.PublishAndRegisterUndo(BombCardTickedEvent{});
  for (const auto& bomb : tickerCards) {
    // A bomb can wait at 0 through a turn that another explosion, or a sticky hand, sets off.
    if (bomb->IsTicking() && bomb->Timer() > 0 && !AreSameCard(bomb, discardPile.TopCard()))
      Run<TriggerBlockerSimulatorAction>(bomb);
  }
  WarnStockpile();
  if (!delayActivation) ExplodeDueBombs();
}

void BombModule::RefreshTicking() {
  if (delayActivation) return;
  for (const auto& bomb : tickerCards) bomb->SetTicking(tableau.IsOnTop(bomb));
  Publish(BombCardSetTickingEvent{});
}

void BombModule::WhenClearedTickerCard(const std::shared_ptr<BombCard>& bomb) {
  bomb->SetTicking(false);
  bomb->SetCleared(true);
}

void BombModule::WhenClearedTickerCardUndone(const std::shared_ptr<BombCard>& bomb) {
  bomb->SetTicking(true);
  bomb->SetCleared(false);
  WarnStockpile();
}

void BombModule::OnCardCleared(const RegularCardClearedEvent& cleared) {
  // Set before the base class handles the clear, so that a refresh or tick that follows from it
  // already finds the delay.
  if (Is<StickyHandCard>(cleared.Card)) delayActivation = true;
  TickingModule::OnCardCleared(cleared);
}

void BombModule::OnCardDestroyed(const CardDestroyedEvent& destroyed) {
  constexpr CardTypes boosters{CardType::ColorBombCard, CardType::UfoCard, CardType::LollipopCard};
  if (boosters.Has(destroyed.Card->Type()) || IsBooster(destroyed.Reason)) Publish(WarnCardsInStockPileEvent{});
  TickingModule::OnCardDestroyed(destroyed);
}

void BombModule::OnUndoCardDestroyed(const CardDestroyedEvent& destroyed) {
  TickingModule::OnUndoCardDestroyed(destroyed);
  WarnStockpile();
}

void BombModule::OnCardsAddedToStockpile(const CardsAddedToStockPileEvent& added) {
  const auto isEarned = [](CardRewardOrigin origin) {
    return origin == CardRewardOrigin::Streaks || origin == CardRewardOrigin::Egp;
  };
  // One card of another origin is enough to hold this warning back. With no origins at all, all_of
  // is true and the warning goes out.
  if (std::ranges::all_of(added.Origins, isEarned)) WarnStockpile();
}

void BombModule::ExplodeDueBombs() {
  // Collected up front, because an explosion destroys cards and may change tickerCards while it
  // runs.
  std::vector<std::shared_ptr<BombCard>> due;
  std::ranges::copy_if(tickerCards, std::back_inserter(due),
                       [](const auto& bomb) { return bomb->Timer() < 1 && bomb->IsTicking(); });
  std::ranges::reverse(due);
  for (const auto& bomb : due) {
    // A blast, or what another explosion set off, may have destroyed it already.
    if (!tableau.Contains(bomb)) continue;
    // Cleared before the explosion, so that a nested call does not pick the same bomb as due
    // again.
    bomb->SetTicking(false);
    Run<TriggerBombSimulatorAction>(bomb);
  }
}

void BombModule::WarnStockpile() {
  constexpr int turnsOfWarning = 3;
  WarnCardsInStockPileEvent warning;
  for (const auto& bomb : tickerCards) {
    // Ticking bombs at 5, 2 and 0 give a single entry, for the one at 2: the first is too far off
    // and the last is already due.
    if (!bomb->IsTicking() || bomb->Timer() < 1 || bomb->Timer() > turnsOfWarning) continue;
    warning.StockPileWarnings.emplace_back(BombCard::numStockPileCardsToRemove, bomb->Timer());
  }
  std::ranges::sort(warning.StockPileWarnings);
  Publish(warning);
}

}  // namespace rules
