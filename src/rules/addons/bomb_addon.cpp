/*
 * Runs the countdown of a bomb and the explosion at its end. Each tick of an active bomb goes
 * through ExecuteUndoable as a pair of steps, one that lowers the counter and one that raises it
 * again. The tick that reaches zero also executes an ExplosionAction, which swaps the bomb's card
 * for penalty cards, and then deactivates the addon.
 */
#include "rules/addons/bomb_addon.h"

#include "rules/actions/simulator_action.h"

namespace rules {

namespace {

class ExplosionAction final : public SimulatorAction {
 public:
  ExplosionAction(DuvedodozSimulator& simulator, const BombAddon& bomb)
      : SimulatorAction(simulator),
        penaltyCount(bomb.PenaltyCardsAmount()),
        destroyed{.Card = bomb.Owner(), .Reason = DestroyCardReason::Bomb} {}

 private:
  bool Execute() override {
    // Recorded first, because the removal can change which cards are on top.
    destroyed.CardsOnTopBeforeCardCleared = tableau.GetCardsOnTop();
    destroyed.SlotIndex = tableau.Remove(destroyed.Card);
    // Comes after the removal, so that the bomb's own slot can take a penalty card.
    PlaceInEmptySlots(simulator.CardGenerator().CreateCards(CardType::RegularCard, penaltyCount));
    Publish(added);
    Publish(destroyed);
    return true;
  }

  void OnUndo() override {
    // Penalty cards go first, since one of them may occupy the slot that the bomb's card returns
    // to.
    for (const auto& [card, index] : added.CardsAndIndex) tableau.Remove(card);
    tableau.Add(destroyed.Card, destroyed.SlotIndex);
    tableau.FixAllFaceUps();
    PublishUndo(added);
    PublishUndo(destroyed);
  }

  // Cards for which there is no slot are dropped.
  void PlaceInEmptySlots(const Cards& cards) {
    auto next = cards.begin();
    for (int index = 0; index < std::ssize(tableau.Layout()) && next != cards.end(); ++index) {
      if (tableau.GetCardAt(index)) continue;
      tableau.Add(*next, index);
      added.CardsAndIndex.emplace_back(*next++, index);
    }
  }

  int penaltyCount;
  CardDestroyedEvent destroyed;
  CardsAddedToTableauEvent added{.AnimateNewCards = true};
};

}  // namespace

void BombAddon::Tick() {
  if (IsActive()) simulator->ExecuteUndoable([this] { OnTickDone(); }, [this] { OnTickUndone(); });
}

void BombAddon::OnTickDone() {
  // Starting from 2, the first tick leaves 1 and raises TicksChanged, and the second reaches 0 and
  // explodes.
  if (--currentTurnsToExplode != 0) {
    TicksChanged();
    return;
  }
  simulator->Execute(simulator->Make<ExplosionAction>(*this));
  SetActive(false);
}

void BombAddon::OnTickUndone() {
  ++currentTurnsToExplode;
  // Inactive here means that the tick being undone was the one that exploded.
  if (!IsActive()) SetActive(true);
  TicksChanged();
}

}  // namespace rules
