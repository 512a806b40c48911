#pragma once

#include <functional>
#include <vector>

#include "engine/core/object.h"

namespace board {

// Keeps engine objects for another use. Those that are destroyed meanwhile are forgotten.
template <class T>
class BelgorObjectPool {
 public:
  using Item = engine::Ref<T>;
  using Hook = std::function<void(const Item&)>;

  explicit BelgorObjectPool(std::function<Item()> createFunc, Hook onGet = {}, Hook onRelease = {})
      : createFunc(std::move(createFunc)), onGet(std::move(onGet)), onRelease(std::move(onRelease)) {}

  // `onGet` runs only for an item that is used again.
  Item Get() {
    std::erase_if(pool, [](const Item& item) { return !item; });
    if (pool.empty()) return createFunc();
    const Item item = pool.back();
    pool.pop_back();
    if (onGet) onGet(item);
    return item;
  }

  void Return(Item item) {
    if (onRelease) onRelease(item);
    pool.push_back(std::move(item));
  }

  int GetPoolCount() const { return static_cast<int>(pool.size()); }

 private:
  std::vector<Item> pool;
  std::function<Item()> createFunc;
  Hook onGet;
  Hook onRelease;
};

}  // namespace board
