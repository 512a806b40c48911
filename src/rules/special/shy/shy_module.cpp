/*
 * Marks the shy cards that lie uncovered as ticking and, on a tick, triggers those that are
 * marked. RefreshTicking recomputes the mark for each ticker card from the tableau, so it can run
 * after whatever change may have covered or uncovered one. Clearing and destroying both end in the
 * same elimination event, and their undo publishes its reverse.
 */
#include "rules/special/shy/shy_module.h"

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/ufo/ufo_cards.h"

namespace rules {

namespace {

// The views show a cleared shy card's end as they show a flight.
constexpr DestroyCardReason reasonOfShyClear = DestroyCardReason::FlyingCard;

}  // namespace

ShyModule::ShyModule(DuvedodozSimulator& simulator) : TickingModule(simulator) {
  OnUndo<CardActivatedEvent>([this] { RefreshTicking(); });
  // A UFO's hits don't refresh the marks, so the refresh happens once the UFO card is consumed.
  On<CardConsumedFromDiscardPileEvent>([this](const CardConsumedFromDiscardPileEvent& consumed) {
    if (Is<UfoCard>(consumed.CardToConsume)) RefreshTicking();
  });
}

void ShyModule::Start() {
  TickingModule::Start();
  RefreshTicking();
}

void ShyModule::DoTick() {
  for (const auto& card : tickerCards) {
    // A shy card that is itself on top of the discard pile is passed over.
    if (card->IsTicking() && !AreSameCard(card, discardPile.TopCard())) Run<TriggerBlockerSimulatorAction>(card);
  }
}

void ShyModule::RefreshTicking() {
  for (const auto& card : tickerCards) card->SetTicking(tableau.IsOnTop(card));
  Publish(ShyCardSetTickingEvent{});
}

void ShyModule::WhenClearedTickerCard(const std::shared_ptr<ShyBlockerCard>& card) {
  card->SetCleared(true);
  card->SetTicking(false);
  Publish(ShyBlockerCardEliminatedEvent{card, reasonOfShyClear});
}

void ShyModule::WhenClearedTickerCardUndone(const std::shared_ptr<ShyBlockerCard>& card) {
  card->SetCleared(false);
  card->SetTicking(true);
  PublishUndo(ShyBlockerCardEliminatedEvent{card, reasonOfShyClear});
}

void ShyModule::OnCardDestroyed(const CardDestroyedEvent& destroyed) {
  if (const auto card = Leave(destroyed.Card)) Publish(ShyBlockerCardEliminatedEvent{card, destroyed.Reason});
  // What a UFO or a cannon uncovers waits until the blast is over.
  const bool isInBlast =
      destroyed.Reason == DestroyCardReason::UFO || destroyed.Reason == DestroyCardReason::SodaCannonCard;
  // The UFO card's own destruction refreshes whatever its reason, while a card that a UFO hit does
  // not.
  if (!isInBlast || Is<UfoCard>(destroyed.Card)) RefreshTicking();
}

void ShyModule::OnUndoCardDestroyed(const CardDestroyedEvent& destroyed) {
  if (const auto card = Join(destroyed.Card)) PublishUndo(ShyBlockerCardEliminatedEvent{card, destroyed.Reason});
  RefreshTicking();
}

}  // namespace rules
