#pragma once

#include "rules/events/events.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace rules {

// What actions and modules have in common: the table within reach, and the means to announce and to act.
class SimulatorPart {
 public:
  SimulatorPart(const SimulatorPart&) = delete;
  SimulatorPart& operator=(const SimulatorPart&) = delete;

 protected:
  explicit SimulatorPart(DuvedodozSimulator& simulator)
      : simulator(simulator),
        tableau(simulator.Tableau()),
        stockPile(simulator.StockPile()),
        discardPile(simulator.DiscardPile()),
        holdSlot(simulator.HoldSlot()) {}
  ~SimulatorPart() = default;

  template <class Event>
  void Publish(const Event& event) const {
    simulator.EventBus().Publish(event);
  }
  template <class Event>
  void PublishUndo(Event event) const {
    Publish(UndoEvent::From(std::move(event)));
  }
  // Makes an action and executes it, as a part of the one that is running.
  template <class Action, class... Arguments>
  bool Run(Arguments&&... arguments) const {
    return simulator.Execute(simulator.Make<Action>(std::forward<Arguments>(arguments)...));
  }

  DuvedodozSimulator& simulator;
  Tableau& tableau;
  StockPile& stockPile;
  DiscardPile& discardPile;
  HoldSlot& holdSlot;
};

// A module's subscriptions last until the simulator is disposed.
class SimulatorModule : public ISimulatorModule, protected SimulatorPart {
 public:
  explicit SimulatorModule(DuvedodozSimulator& simulator) : SimulatorPart(simulator) {}

 protected:
  // The handler takes the event, or nothing.
  template <class Event, class Handler>
  void On(Handler handler) {
    simulator.EventBus().Subscribe<Event>(std::move(handler));
  }
  template <class Event, class Handler>
  void OnUndo(Handler handler) {
    On<Undo<Event>>([handler](const Undo<Event>& undo) {
      if constexpr (std::is_invocable_v<Handler, const Event&>) {
        handler(undo.Event);
      } else {
        handler();
      }
    });
  }
};

}  // namespace rules
