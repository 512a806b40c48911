#pragma once

#include <concepts>
#include <functional>
#include <memory>

#include "base/object.h"

namespace base {

struct IDisposable : virtual Object {
  virtual void Dispose() = 0;
};

// Something to be ended once: when it is disposed, replaced or dropped.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end);
  // Keeps the object alive, and disposes it at the end.
  template <std::derived_from<IDisposable> T>
  Subscription(std::shared_ptr<T> disposable) : Subscription(Owning(std::move(disposable))) {}
  Subscription(Subscription&& other) noexcept;
  Subscription& operator=(Subscription&& other) noexcept;
  ~Subscription();

  // An error of the ending reaches this caller; where a subscription is only dropped, it is reported.
  void Dispose();
  // Lets what was subscribed live on without an end.
  void Detach() { end = nullptr; }
  explicit operator bool() const { return static_cast<bool>(end); }

 private:
  static Subscription Owning(std::shared_ptr<IDisposable> disposable);
  void DisposeReporting() noexcept;

  std::function<void()> end;
};

}  // namespace base
