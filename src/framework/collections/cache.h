#pragma once

#include <cstdint>
#include <functional>
#include <unordered_map>
#include <utility>

#include "base/errors.h"
#include "framework/collections/lru_dictionary.h"

namespace framework {

// The storage of a cache that never forgets.
template <class Key, class Value>
class UnboundedStorage {
 public:
  Value& Add(const Key& key, Value value) {
    const auto [entry, isNew] = entries.emplace(key, std::move(value));
    if (!isNew) throw base::DuplicateKeyError("key");
    return entry->second;
  }
  Value* TryGetValue(const Key& key) {
    const auto found = entries.find(key);
    return found == entries.end() ? nullptr : &found->second;
  }
  bool ContainsKey(const Key& key) const { return entries.contains(key); }
  int32_t Count() const { return static_cast<int32_t>(entries.size()); }
  auto begin() const { return entries.begin(); }
  auto end() const { return entries.end(); }

 private:
  std::unordered_map<Key, Value> entries;
};

// A memo table: a missing value is computed once and kept. A computation that fails leaves nothing behind.
template <class Key, class Value, class Storage = UnboundedStorage<Key, Value>>
class Cache {
 public:
  using CachingFunction = std::function<Value(const Key&)>;

  explicit Cache(CachingFunction cachingFunction, Storage storage = {})
      : cachingFunction(std::move(cachingFunction)), values(std::move(storage)) {}

  const Value& Get(const Key& key) {
    if (const Value* known = values.TryGetValue(key)) return *known;
    return values.Add(key, cachingFunction(key));
  }
  const Value& operator[](const Key& key) { return Get(key); }

  // These never compute.
  const Value* TryGetValue(const Key& key) { return values.TryGetValue(key); }
  bool ContainsKey(const Key& key) const { return values.ContainsKey(key); }
  int32_t Count() const { return values.Count(); }
  auto begin() const { return values.begin(); }
  auto end() const { return values.end(); }

 private:
  CachingFunction cachingFunction;
  Storage values;
};

// A memo table of bounded size. A reference to a value lasts until its key is pushed out.
template <class Key, class Value>
class LRUCache : public Cache<Key, Value, LRUDictionary<Key, Value>> {
 public:
  LRUCache(int32_t maxCapacity, std::function<Value(const Key&)> cachingFunction)
      : LRUCache::Cache(std::move(cachingFunction), LRUDictionary<Key, Value>(maxCapacity)) {}
};

}  // namespace framework
