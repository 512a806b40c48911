#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "base/object.h"
#include "base/subscription.h"

namespace framework {

// Runs its action at the first disposal, and only then: not when it is merely dropped.
class LambdaDisposable final : public virtual base::IDisposable {
 public:
  explicit LambdaDisposable(std::function<void()> disposeAction) : disposeAction(std::move(disposeAction)) {}

  void Dispose() override;

 private:
  std::function<void()> disposeAction;
};

// Things that end together, in the order of adding: when it is disposed, or else when it goes.
// What is added after the disposal ends at once. To use a field again, assign a new collection: `disposables = {};`
class CompositeDisposable final : public virtual base::IDisposable {
 public:
  using Item = std::shared_ptr<base::IDisposable>;

  CompositeDisposable() = default;
  CompositeDisposable(CompositeDisposable&& other) noexcept;
  CompositeDisposable& operator=(CompositeDisposable&& other);
  ~CompositeDisposable() override;

  void Add(Item item);
  template <std::derived_from<base::IDisposable> T>
  void Add(std::shared_ptr<T> item) {
    Add(Item(std::move(item)));
  }
  void Add(base::Subscription subscription);
  void Add(std::function<void()> disposeAction);
  template <class T>
  CompositeDisposable& operator+=(T&& item) {
    Add(std::forward<T>(item));
    return *this;
  }

  // Does not dispose it.
  bool Remove(const Item& item);
  bool Contains(const Item& item) const;
  int32_t Count() const { return static_cast<int32_t>(disposables.size()); }

  // Every item is disposed even if some fail; their errors then come as one AggregateError.
  void Dispose() override;
  void Clear() { Dispose(); }

 private:
  bool isDisposed = false;
  std::vector<Item> disposables;
};

// Answers the error, if there is one.
std::exception_ptr TryDispose(base::IDisposable& disposable);
// Disposes all, and answers an AggregateError if any failed.
std::exception_ptr TryDisposeCollection(const std::vector<std::shared_ptr<base::IDisposable>>& disposables);

}  // namespace framework
