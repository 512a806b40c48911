#pragma once

#include <cstdint>
#include <deque>

#include "base/errors.h"

namespace framework {

// First in, first out; adding to a full queue drops the oldest items. Walking it goes from oldest to newest.
template <class T>
class LimitedQueue {
 public:
  explicit LimitedQueue(int32_t limit) : Limit(limit) {}

  // Only Enqueue enforces it. Below 1, the queue keeps nothing.
  int32_t Limit;

  void Enqueue(T item) {
    items.push_back(std::move(item));
    while (!items.empty() && Count() > Limit) items.pop_front();
  }

  const T& Peek() const {
    if (items.empty()) throw base::InvalidOperationError("Queue empty.");
    return items.front();
  }

  T Dequeue() {
    T oldest = Peek();
    items.pop_front();
    return oldest;
  }

  void Clear() { items.clear(); }
  int32_t Count() const { return static_cast<int32_t>(items.size()); }
  auto begin() const { return items.begin(); }
  auto end() const { return items.end(); }

 private:
  std::deque<T> items;
};

}  // namespace framework
