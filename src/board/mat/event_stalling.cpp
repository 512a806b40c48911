#include "board/mat/event_stalling.h"

#include "framework/events/bus_decorators.h"
#include "framework/events/stalling_event_bus.h"
#include "framework/logging.h"

namespace board {

using framework::Log;

// Shared with the handles, which may outlive the game.
struct EventStalling::State {
  explicit State(framework::IEventBus& appBus) : holdingBus(appBus) {}

  void ClearActions() {
    fastForwardEventAction = nullptr;
    undoEventAction = nullptr;
  }

  framework::EventBus ownBus;
  framework::StallingEventBusWithUnBlockAll holdingBus;
  framework::ForwardingEventBus simulatorBus{ownBus, holdingBus};
  std::function<void()> fastForwardEventAction;
  std::function<void()> undoEventAction;
  // How often all holds were released. A handle from before has nothing left to release.
  int releaseCount = 0;
  bool isClosed = false;
};

EventStalling::EventStalling(framework::IEventBus& appBus) : state(std::make_shared<State>(appBus)) {}

EventStalling::~EventStalling() {
  Close();
}

framework::IEventBus& EventStalling::SimulatorBus() const {
  return state->simulatorBus;
}

base::Subscription EventStalling::StartStallingSimulatorEvents() {
  Log::Info("Will pause Simulator events!");
  if (IsEventStallingActivated()) Log::Info("Already Stalling");
  state->holdingBus.BlockOnce();
  return base::Subscription([weakState = std::weak_ptr(state), releaseCount = state->releaseCount] {
    const std::shared_ptr<State> held = weakState.lock();
    if (!held || held->isClosed || held->releaseCount != releaseCount) return;
    held->ClearActions();
    held->holdingBus.UnBlockOnce();
  });
}

void EventStalling::SetStallingEventActions(std::function<void()> fastForwardAction, std::function<void()> undoAction) {
  state->fastForwardEventAction = std::move(fastForwardAction);
  state->undoEventAction = std::move(undoAction);
}

bool EventStalling::IsEventStallingActivated() const {
  return state->holdingBus.IsBlocking();
}

std::vector<framework::AnyEvent> EventStalling::HeldEvents() const {
  return state->holdingBus.HeldEvents();
}

void EventStalling::FastForwardStallingEvent() {
  ReleaseAllAfter(&State::fastForwardEventAction);
}

void EventStalling::UndoStallingEvent() {
  ReleaseAllAfter(&State::undoEventAction);
}

// A show that begins with one of the released events ends as well. Whoever hears them may end the board, too.
void EventStalling::ReleaseAllAfter(std::function<void()> State::* actionOfAShow) {
  const std::shared_ptr<State> kept = state;
  while (!kept->isClosed) {
    // An action that ends its hold clears both.
    if (const std::function<void()> action = (*kept).*actionOfAShow) action();
    kept->ClearActions();
    ++kept->releaseCount;
    kept->holdingBus.UnBlockAll();
    if (!kept->holdingBus.IsBlocking()) return;
  }
}

void EventStalling::StopStallingSimulatorEvents() {
  Log::Info("Will un-pause Simulator events!");
  state->holdingBus.UnBlockOnce();
}

void EventStalling::Close() {
  if (std::exchange(state->isClosed, true)) return;
  state->holdingBus.BlockOnce();
  state->ClearActions();
}

}  // namespace board
