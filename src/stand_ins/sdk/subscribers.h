#pragma once

#include <map>

#include "stand_ins/sdk/module.h"

namespace stand_ins {

// The game's standing callbacks of one kind. A `Listener` is a `Callback`, or a struct of several.
template <class Listener>
class Subscribers {
 public:
  explicit Subscribers(Module& owner) : owner(owner) {}

  int64_t Add(Listener listener) { return listeners.emplace(NewHandle(), std::move(listener)).first->first; }
  bool Remove(int64_t handle) { return listeners.erase(handle) > 0; }
  bool IsEmpty() const { return listeners.empty(); }

  // Calls, from the task queue, those who listen now and still do then.
  template <class... Values>
  void Notify(const Values&... values) {
    Each([=](const Listener& listener) { listener(values...); });
  }

  template <class... Values>
  void NotifyOne(int64_t handle, const Values&... values) {
    One(handle, [=](const Listener& listener) { listener(values...); });
  }

  // As `Notify`, where `tell` picks the callback.
  void Each(const std::function<void(const Listener&)>& tell) {
    for (const auto& [handle, listener] : std::map(listeners)) One(handle, tell);
  }

  void One(int64_t handle, std::function<void(const Listener&)> tell) {
    owner.Later([this, handle, tell = std::move(tell)] {
      const auto found = listeners.find(handle);
      if (found != listeners.end()) tell(Listener(found->second));
    });
  }

 private:
  Module& owner;
  std::map<int64_t, Listener> listeners;
};

}  // namespace stand_ins
