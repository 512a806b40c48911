#pragma once

#include <memory>

#include "base/handlers.h"

namespace base {

// The listeners of a Signal, and the changes that wait for the end of an emission.
class SignalListeners {
 public:
  // The list that a change goes to.
  HandlerList& Next();
  HandlerList BeginEmission();
  void EndEmission();
  size_t Count() const { return next.Count(); }

 private:
  HandlerList current;
  HandlerList next;
  bool emitting = false;
};

// Calls its listeners in the order of adding. What is added, removed or reset during an emission takes effect when
// that emission has run to its end; only a listener whose subscription has ended is never called again.
template <class... Args>
class Signal {
 public:
  using Listener = Handler<Args...>;

  void AddListener(const Listener& listener) { Changed().Add(listener.Any()); }
  // Removes the first equal listener.
  void RemoveListener(const Listener& listener) { Changed().RemoveFirst(listener.Any()); }
  Subscription Subscribe(const Listener& listener) { return Changed().Subscribe(listener.Any()); }
  void Reset() { Changed().Clear(); }
  bool HasListeners() const { return listeners && listeners->Count() > 0; }

  void Emit(Args... arguments) {
    // A listener may destroy the signal's owner.
    const auto alive = listeners;
    if (!alive) return;
    alive->BeginEmission().template Call<Args...>(arguments...);
    alive->EndEmission();
  }

  Signal() = default;
  Signal(Signal&&) noexcept = default;
  Signal& operator=(Signal&&) noexcept = default;

 private:
  HandlerList& Changed() {
    if (!listeners) listeners = std::make_shared<SignalListeners>();
    return listeners->Next();
  }

  std::shared_ptr<SignalListeners> listeners;
};

}  // namespace base
