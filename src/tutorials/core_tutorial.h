#pragma once
// All that a lesson in a level needs. The recipe is in docs/tutorials.md.

#include "contracts/tutorials/tutorial_service.h"
#include "rules/events/booster_events.h"
#include "rules/events/card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "telemetry/funnel_steps.h"
#include "tutorials/core/board_locks.h"
#include "tutorials/lesson.h"
#include "tutorials/tutorial.h"

namespace tutorials {

// It ends with its board, and as soon as its locks leave the player no move. At its end they are lifted.
class CoreTutorial : public Tutorial {
 public:
  CoreTutorial();

 protected:
  using Location = board::CardMatLocation;

  board::MatController& Mat() const { return *mat; }
  rules::DuvedodozSimulator& Simulator() const { return mat->Simulator(); }
  BoardLocks& Locks() { return locks; }
  bool IsGameRunning() const;
  bool HasClearableCards() const { return !Simulator().GetAllCardsThatCanBeActivated().empty(); }
  rules::CardPtr LastDiscardedCard() const { return Simulator().DiscardPile().TopCard(); }
  bool CardInDiscardPileHasRank(rules::CardRank rank) const;
  // The uncovered cards that could be played onto that one.
  rules::Cards CardsThatFit(rules::CardRef discarded) const;
  // Whether a tap would play that card of the tableau. Cards that lie elsewhere always take it.
  bool TakesATap(rules::CardRef card) const;
  // Null if there is none.
  template <class T, class Test = bool (*)(const T&)>
  std::shared_ptr<T> FirstOnTop(Test test = [](const T&) { return true; }) const {
    for (const auto& card : Simulator().Tableau().GetCardsOfType<T>()) {
      if (Simulator().Tableau().IsOnTop(card) && std::invoke(test, *card)) return card;
    }
    return nullptr;
  }

  // What a step can point at. These block no touches. Where a move is awaited, a hand shows the first card.
  Spot Card(rules::CardPtr card) const { return Cards(rules::Cards(1, std::move(card))); }
  Spot Cards(rules::CardPtr first, rules::CardPtr second) const { return Cards({std::move(first), std::move(second)}); }
  Spot Cards(rules::Cards cards) const;
  Spot Place(Location location) const;
  Spot HoldSlot() const { return Place(Location::HoldSpot); }
  Spot DiscardPileAndHoldSlot() const;
  Spot StockPile() const;
  // A booster's place, and nothing else can be touched.
  Spot Only(Location location) const;

  base::Routine WaitForTheGameToStart() const;
  static base::Routine WaitForNextUserAction();
  base::Routine WaitForTheWin() const;
  // Meanwhile a missed play, and a missed use of the hold slot, each bring a hint once.
  base::Routine WaitForTheWinWithUndoContextualChecks();
  // If the locks allow none, the lesson ends instead.
  base::Routine WaitForAClear();
  // For as long as it runs, which is for ever. The stock can light up once nothing fits.
  base::Routine KeepStockShutWhileACardFits(bool switchesTheHint = true);

  // Once in a player's life.
  static void GiveFreeUndos();

 private:
  bool CanGoOn() override;
  std::vector<engine_support::UiRect> ThingsAlwaysInSight() const override;
  std::vector<engine_support::UiRect> ThingsInPlay() const override;
  std::vector<engine_support::UiRect> ThingsAround() const override;
  int MovesSoFar() const override { return Simulator().ActionsCountIncludingUndo(); }
  template <class Missed>
  base::Routine WaitForAMissed() const;
  base::Routine WaitUntilUndoOpportunity();
  base::Routine WaitForHoldSlotOpportunity();

  engine::Ref<board::MatController> mat;
  BoardLocks locks;
  float secondsWithoutAMove = 0;
};

}  // namespace tutorials
