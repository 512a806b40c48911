#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/subscription.h"
#include "framework/events/event_bus.h"

namespace framework {
class ForwardingEventBus;
class StallingEventBusWithUnBlockAll;
}  // namespace framework

namespace board {

// Stands between the rules of one game and everybody else. The rules make a move at once; a view that needs time to
// show it takes a hold, and the later events wait in their order until the last hold is released.
class EventStalling {
 public:
  explicit EventStalling(framework::IEventBus& appBus);
  ~EventStalling();

  // What the simulator is to publish on. Its own subscribers never wait.
  framework::IEventBus& SimulatorBus() const;

  // The hold ends when the handle is disposed, replaced or dropped.
  base::Subscription StartStallingSimulatorEvents();
  // How the show of the present hold jumps to its end, and how it is taken back. A newer pair replaces an older one.
  void SetStallingEventActions(std::function<void()> fastForwardAction, std::function<void()> undoAction);
  bool IsEventStallingActivated() const;
  // What waits, in its order. Good until the next release.
  std::vector<framework::AnyEvent> HeldEvents() const;

  // Before a move and before an undo: they run the action and release every hold, until nothing waits.
  void FastForwardStallingEvent();
  void UndoStallingEvent();
  // Closes one hold without its handle.
  void StopStallingSimulatorEvents();

  // The board is going: what waits is never delivered, and handles do nothing any more.
  void Close();

 private:
  struct State;

  void ReleaseAllAfter(std::function<void()> State::* actionOfAShow);

  std::shared_ptr<State> state;
};

}  // namespace board
