/*
 * Holds the listeners an emission runs over apart from the list that takes changes.
 */
#include "base/signal.h"

namespace base {

HandlerList& SignalListeners::Next() {
  return next;
}

HandlerList SignalListeners::BeginEmission() {
  if (!emitting) current = next;
  emitting = true;
  return current;
}

void SignalListeners::EndEmission() {
  emitting = false;
  current.Clear();
}

}  // namespace base
