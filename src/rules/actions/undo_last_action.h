/*
 * Decides whether the last move may be taken back, settles the price, and only then pops that move
 * from the undo model and reverses it. Refusal and Pay ask the same questions in the same order
 * (free, owned, affordable), so Pay can assume that one of the three holds. The published event
 * carries the price paid, which is an empty Currency when the move was free or an owned item
 * covered it.
 */
#pragma once

#include "rules/actions/booster_account.h"
#include "rules/actions/simulator_action.h"

namespace rules {

// Takes the last move back: for nothing after a move that only prepared another, else for an item, else for coins.
class UndoLastAction final : public SimulatorAction {
 public:
  using SimulatorAction::SimulatorAction;

 private:
  bool Execute() override {
    if (const char* refusal = Refusal()) {
      simulator.Logger().Info(refusal);
      return false;
    }
    // Paid before the pop, so that Pay sees the same last action that Refusal judged.
    const Currency cost = Pay();
    simulator.UndoModel().Pop()->Undo();
    Publish(UndoActionExecutedEvent{cost, simulator.LevelData().Multiplier, undos.Discount()});
    simulator.CheckEndGame();
    return true;
  }

  void OnUndo() override { throw base::InvalidOperationError("An undo cannot be undone"); }

  const char* Refusal() const {
    if (!simulator.LevelData().IsUndoAllowed()) return "Undo is not allowed for this level.";
    if (simulator.UndoModel().Count() == 0) return "Undo failing because undoModel.Count == 0";
    if (simulator.State() == SimulatorState::Won) return "Undo failing because simulator.State == SimulatorState.Won";
    if (simulator.LastActionFreeToUndo() || undos.IsOwnedOrAffordable(simulator.UndoCost())) return nullptr;
    return "Undo failing because inventory cannot afford the cost of Undo.";
  }

  Currency Pay() {
    if (simulator.LastActionFreeToUndo()) return {};
    if (undos.IsOwned()) {
      undos.Spend();
      return {};
    }
    // Copied before UndoCost is overwritten below, since this is the price to report.
    const Currency price = simulator.UndoCost();
    undos.BuyAndSpend(price);
    ++simulator.NumberOfTimesUndoCosted;
    // Sets the price of the next undo: after the first bought one the counter is 1, and the cost
    // is looked up for number 2.
    simulator.UndoCost().SetCurrency(simulator.GetItemCost(ItemType::Undo, simulator.NumberOfTimesUndoCosted + 1));
    return price;
  }

  BoosterAccount undos{simulator, ItemType::Undo};
};

}  // namespace rules
