#pragma once

#include <functional>

#include "base/subscription.h"
#include "engine/core/component.h"

namespace board {
class EventStalling;
}

namespace special_cards {

// How a show jumps to its end when the player plays on, and how it is taken back when the player undoes.
struct HoldActions {
  std::function<void()> fastForward = {};
  std::function<void()> undo = {};
};

// One view's hold on the events of the rules. It ends at the latest with its owner.
class EventHold {
 public:
  explicit EventHold(engine::Component& owner) : owner(owner) {}

  // Takes the place of the present hold, and lets nothing through in between.
  void Take(board::EventStalling& stalling);
  // The actions are not called on an owner that is gone.
  void Take(board::EventStalling& stalling, HoldActions actions);
  // The waiting events arrive inside the call, and may deactivate the caller's card: do it last.
  void Release();

 private:
  engine::Component& owner;
  base::Subscription handle;
};

}  // namespace special_cards
