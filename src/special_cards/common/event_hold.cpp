/*
 * Keeps at most one stalling handle for an owner, and swaps or drops it in an order that leaves no
 * gap.
 */
#include "special_cards/common/event_hold.h"

#include <utility>

#include "board/mat/event_stalling.h"

namespace special_cards {
namespace {

// Whether the owner lives is asked at the call, not when the action is wrapped. An empty action
// does nothing.
std::function<void()> WhileAlive(engine::Component& owner, std::function<void()> action) {
  return [alive = engine::Ref(&owner), action = std::move(action)] {
    if (alive && action) action();
  };
}

}  // namespace

void EventHold::Take(board::EventStalling& stalling) {
  // The new stalling starts before the old handle is disposed; the other way round, waiting events
  // could slip through.
  std::exchange(handle, stalling.StartStallingSimulatorEvents()).Dispose();
}

void EventHold::Take(board::EventStalling& stalling, HoldActions actions) {
  Take(stalling);
  stalling.SetStallingEventActions(WhileAlive(owner, std::move(actions.fastForward)),
                                   WhileAlive(owner, std::move(actions.undo)));
}

void EventHold::Release() {
  // The member is emptied before the disposal, so a Take from inside the arriving events is not
  // overwritten afterwards.
  std::exchange(handle, {}).Dispose();
}

}  // namespace special_cards
