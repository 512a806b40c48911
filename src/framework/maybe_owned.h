#pragma once

#include <concepts>
#include <memory>

namespace framework {

// A collaborator that is either shared with its holder or merely lent by someone who outlives the holder.
template <class T>
class MaybeOwned {
 public:
  MaybeOwned(T& lent) : target(std::shared_ptr<void>(), &lent) {}
  template <class Derived>
    requires std::convertible_to<Derived*, T*>
  MaybeOwned(std::shared_ptr<Derived> shared) : target(std::move(shared)) {}

  T* operator->() const { return target.get(); }
  T& operator*() const { return *target; }
  explicit operator bool() const { return target != nullptr; }
  const std::shared_ptr<T>& Pointer() const { return target; }

 private:
  std::shared_ptr<T> target;
};

}  // namespace framework
