/*
 * Ends things once and gathers the errors that this raises. Subscriptions and plain actions are
 * first wrapped as disposables, so every kind of Add meets in the one that takes an Item. Disposal
 * goes through TryDisposeCollection, where TryDispose turns an exception into a value, so one
 * failure does not stop the walk.
 */
#include "framework/disposables.h"

#include <algorithm>

#include "base/errors.h"
#include "framework/guards.h"
#include "framework/logging.h"

namespace framework {
namespace {

class SubscriptionDisposable final : public base::IDisposable {
 public:
  explicit SubscriptionDisposable(base::Subscription subscription) : subscription(std::move(subscription)) {}

  void Dispose() override { subscription.Dispose(); }

 private:
  base::Subscription subscription;
};

}  // namespace

void LambdaDisposable::Dispose() {
  // The member is emptied before the call, so an action that disposes this object again, or that
  // throws, is not run twice.
  if (const auto action = std::exchange(disposeAction, nullptr)) action();
}

CompositeDisposable::CompositeDisposable(CompositeDisposable&& other) noexcept
    : isDisposed(other.isDisposed), disposables(std::move(other.disposables)) {}

CompositeDisposable& CompositeDisposable::operator=(CompositeDisposable&& other) {
  // The old items end first. If one of them throws, the assignment stops here and `other` still
  // holds its own items.
  Dispose();
  isDisposed = other.isDisposed;
  disposables = std::exchange(other.disposables, {});
  return *this;
}

CompositeDisposable::~CompositeDisposable() {
  // An exception must not leave a destructor, so the errors are logged instead.
  if (const std::exception_ptr error = TryDispose(*this)) ConsoleLog::Exception(error);
}

void CompositeDisposable::Add(Item item) {
  Guard::Against.Null(item, "item");
  if (isDisposed) {
    item->Dispose();
  } else {
    disposables.push_back(std::move(item));
  }
}

void CompositeDisposable::Add(base::Subscription subscription) {
  Add(std::make_shared<SubscriptionDisposable>(std::move(subscription)));
}

void CompositeDisposable::Add(std::function<void()> disposeAction) {
  Add(std::make_shared<LambdaDisposable>(std::move(disposeAction)));
}

bool CompositeDisposable::Remove(const Item& item) {
  const auto found = std::ranges::find(disposables, item);
  if (found == disposables.end()) return false;
  disposables.erase(found);
  return true;
}

bool CompositeDisposable::Contains(const Item& item) const {
  return std::ranges::count(disposables, item) > 0;
}

void CompositeDisposable::Dispose() {
  isDisposed = true;
  // The member is emptied before the first item is disposed, so an item that calls Add or Remove
  // here does not change the vector being walked.
  const std::exception_ptr errors = TryDisposeCollection(std::exchange(disposables, {}));
  if (errors) std::rethrow_exception(errors);
}

std::exception_ptr TryDispose(base::IDisposable& disposable) {
  try {
    disposable.Dispose();
    return nullptr;
  } catch (...) {
    return std::current_exception();
  }
}

std::exception_ptr TryDisposeCollection(const std::vector<std::shared_ptr<base::IDisposable>>& disposables) {
  std::vector<std::exception_ptr> errors;
  for (const auto& disposable : disposables) {
    if (std::exception_ptr error = TryDispose(*disposable)) errors.push_back(std::move(error));
  }
  return errors.empty() ? nullptr : std::make_exception_ptr(base::AggregateError(std::move(errors)));
}

}  // namespace framework
