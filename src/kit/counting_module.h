#pragma once

#include <functional>

#include "board/mat/mat_part.h"
#include "kit/counting.h"
#include "rules/cards/card_fwd.h"
#include "rules/events/undo.h"

namespace kit {

// The base of a module that counts what happens in a level, and takes back what is undone. Call these in OnInitialized.
class CountingModule : public board::ModuleController {
 protected:
  // Hears the event with 1, and its undoing with -1.
  template <class Event>
  void Count(std::function<void(const Event&, int sign)> count) {
    using Undo = rules::Undo<Event>;
    KeepForThisGame(ListenToCount<Event>(EventBus(), [count](const Event& event) { count(event, 1); }));
    KeepForThisGame(ListenToCount<Undo>(EventBus(), [count](const Undo& undo) { count(undo.Event, -1); }));
  }
  // Each card that leaves the tableau, cleared or destroyed.
  void CountRemovedCards(std::function<void(const rules::CardPtr&, int sign)> count);
  int32_t Stake() const;
};

}  // namespace kit
