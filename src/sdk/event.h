#pragma once

#include <mutex>

#include "base/handlers.h"

namespace sdk {

// An event that the library may raise on one thread while handlers come and go on another.
template <class... Args>
class Event {
 public:
  void Add(const base::Handler<Args...>& handler) {
    const std::lock_guard lock(mutex);
    handlers.Add(handler);
  }

  void RemoveLast(const base::Handler<Args...>& handler) {
    const std::lock_guard lock(mutex);
    handlers.RemoveLast(handler);
  }

  base::Subscription Subscribe(const base::Handler<Args...>& handler) {
    const std::lock_guard lock(mutex);
    return handlers.Subscribe(handler);
  }

  void operator()(Args... arguments) const {
    std::unique_lock lock(mutex);
    const base::Handlers<Args...> frozen = handlers;
    lock.unlock();
    frozen(arguments...);
  }

 private:
  mutable std::mutex mutex;
  base::Handlers<Args...> handlers;
};

}  // namespace sdk
