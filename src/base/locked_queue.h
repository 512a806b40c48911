#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <stop_token>
#include <utility>

namespace base {

// Any thread may put something in or take it out, at any time.
template <class T>
class LockedQueue {
 public:
  void Push(T item) {
    const std::scoped_lock lock(mutex);
    items.push_back(std::move(item));
    added.notify_one();
  }

  std::optional<T> TryTake() {
    const std::scoped_lock lock(mutex);
    return Take();
  }

  // Nothing once a stop is requested.
  std::optional<T> WaitAndTake(const std::stop_token& stop) {
    std::unique_lock lock(mutex);
    added.wait(lock, stop, [this] { return !items.empty(); });
    return stop.stop_requested() ? std::nullopt : Take();
  }

  // What it drops may still put something in.
  void Clear() {
    std::deque<T> dropped;
    const std::scoped_lock lock(mutex);
    dropped.swap(items);
  }

 private:
  std::optional<T> Take() {
    if (items.empty()) return std::nullopt;
    std::optional<T> first = std::move(items.front());
    items.pop_front();
    return first;
  }

  std::mutex mutex;
  std::condition_variable_any added;
  std::deque<T> items;
};

}  // namespace base
