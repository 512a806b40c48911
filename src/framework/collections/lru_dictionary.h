#pragma once

#include <fmt/core.h>

#include <cstdint>
#include <list>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/errors.h"
#include "framework/guards.h"

namespace framework {

// A dictionary of bounded size: a new key pushes out the one that was added or read longest ago.
// Walking it gives key and value, most recently used first, and counts as no use.
template <class Key, class Value>
class LRUDictionary {
 public:
  explicit LRUDictionary(int32_t maxCapacity)
      : maxCapacity(Guard::Against.NegativeOrZero(maxCapacity, "maxCapacity")) {}
  LRUDictionary(LRUDictionary&&) = default;

  // A key that is present gets the new value.
  Value& Add(const Key& key, Value value) {
    if (Value* present = TryGetValue(key)) return *present = std::move(value);
    if (Count() >= maxCapacity) Remove(list.back().first);
    list.emplace_front(key, std::move(value));
    dictionary.emplace(key, list.begin());
    return list.front().second;
  }

  Value* TryGetValue(const Key& key) {
    const auto found = dictionary.find(key);
    if (found == dictionary.end()) return nullptr;
    list.splice(list.begin(), list, found->second);
    return &found->second->second;
  }

  Value& At(const Key& key) {
    if (Value* value = TryGetValue(key)) return *value;
    throw base::KeyNotFoundError(fmt::format("Key not found: {}", key));
  }

  bool Remove(const Key& key) {
    const auto found = dictionary.find(key);
    if (found == dictionary.end()) return false;
    const auto node = found->second;
    dictionary.erase(found);
    list.erase(node);
    return true;
  }

  void Clear() {
    dictionary.clear();
    list.clear();
  }

  bool ContainsKey(const Key& key) const { return dictionary.contains(key); }
  int32_t Count() const { return static_cast<int32_t>(list.size()); }
  auto begin() const { return list.begin(); }
  auto end() const { return list.end(); }

 private:
  using Recency = std::list<std::pair<Key, Value>>;

  int32_t maxCapacity;
  Recency list;
  std::unordered_map<Key, typename Recency::iterator> dictionary;
};

}  // namespace framework
