#pragma once

#include <functional>
#include <initializer_list>
#include <memory>

#include "base/subscription.h"

namespace base {

struct CancelState;

// Tells work that nobody wants it any more. A default token is never cancelled. For the main thread.
class CancelToken {
 public:
  CancelToken() = default;

  bool IsCancelled() const;
  bool CanBeCancelled() const { return state != nullptr; }
  void ThrowIfCancelled() const;
  // Calls back inside Cancel, or at once if that is past.
  Subscription OnCancel(std::function<void()> callback) const;

 private:
  friend class CancelSource;
  explicit CancelToken(std::shared_ptr<CancelState> state) : state(std::move(state)) {}

  std::shared_ptr<CancelState> state;
};

// Copies share one state. Dropping a source cancels nothing.
class CancelSource {
 public:
  CancelSource();
  // A source that is also cancelled by any of the tokens.
  static CancelSource Linked(std::initializer_list<CancelToken> tokens);

  CancelToken Token() const { return CancelToken(state); }
  bool IsCancelled() const { return Token().IsCancelled(); }
  // Runs the callbacks in the order of adding; one that fails is reported and the others follow.
  void Cancel() const;

 private:
  std::shared_ptr<CancelState> state;
};

}  // namespace base
