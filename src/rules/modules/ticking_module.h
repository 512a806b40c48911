#pragma once

#include "base/ordered_map.h"
#include "rules/simulator/simulator_part.h"

namespace rules {

// The base of the modules whose cards act once a turn. A turn is a regular card that is cleared, a card that is drawn,
// or a special card that is activated. An undo never ticks: what a tick changed is undone with its actions.
template <class T>
class TickingModule : public SimulatorModule {
 public:
  void Start() override {
    for (const auto& card : tableau.GetCardsOfTypeFromTheLeft<T>()) tickerCards.Add(card);
  }

 protected:
  explicit TickingModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
    On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) { OnCardCleared(cleared); });
    OnUndo<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) { OnUndoCardCleared(cleared); });
    On<CardDrawnEvent>([this] { OnCardDrawn(); });
    On<CardActivatedEvent>([this](const CardActivatedEvent& activated) { OnCardActivated(activated); });
    On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) { OnCardDestroyed(destroyed); });
    OnUndo<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) { OnUndoCardDestroyed(destroyed); });
    On<CardsAddedToTableauEvent>([this](const CardsAddedToTableauEvent& added) { OnCardsAdded(added); });
    On<HoldSlotGateStateEvent>([this] { RefreshTicking(); });
    OnUndo<HoldSlotGateStateEvent>([this] { RefreshTicking(); });
  }

  virtual void DoTick() = 0;
  // Comes after the tick, so a card that a turn uncovers starts with the next one.
  virtual void RefreshTicking() {}
  virtual void WhenClearedTickerCard(const std::shared_ptr<T>& card) {}
  virtual void WhenClearedTickerCardUndone(const std::shared_ptr<T>& card) {}

  virtual void OnCardCleared(const RegularCardClearedEvent& cleared) {
    if (const auto card = Leave(cleared.Card)) WhenClearedTickerCard(card);
    DoTick();
    RefreshTicking();
  }
  virtual void OnCardDestroyed(const CardDestroyedEvent& destroyed) {
    Leave(destroyed.Card);
    RefreshTicking();
  }
  virtual void OnUndoCardDestroyed(const CardDestroyedEvent& destroyed) {
    Join(destroyed.Card);
    RefreshTicking();
  }

  // Both answer the card if it is a T, and else do nothing.
  std::shared_ptr<T> Join(const CardPtr& card) {
    const auto own = Cast<T>(card);
    if (own) tickerCards.Add(own);
    return own;
  }
  std::shared_ptr<T> Leave(const CardPtr& card) {
    const auto own = Cast<T>(card);
    if (own) tickerCards.Remove(own);
    return own;
  }

  // Those on the tableau, from the left.
  base::OrderedSet<std::shared_ptr<T>> tickerCards;

 private:
  void OnUndoCardCleared(const RegularCardClearedEvent& cleared) {
    if (const auto card = Join(cleared.Card)) WhenClearedTickerCardUndone(card);
    RefreshTicking();
  }
  void OnCardDrawn() {
    if (simulator.HasStarted()) DoTick();
  }
  // A sticky hand has had its turn when it was cleared.
  void OnCardActivated(const CardActivatedEvent& activated) {
    if (activated.Reason != ActivateCardReason::StickyHandCard) DoTick();
    RefreshTicking();
  }
  void OnCardsAdded(const CardsAddedToTableauEvent& added) {
    for (const auto& [card, slotIndex] : added.CardsAndIndex) Join(card);
    RefreshTicking();
  }
};

}  // namespace rules
