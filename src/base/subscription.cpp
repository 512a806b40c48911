/*
 * Runs an ending at most once: Dispose takes it out of end before calling it, and the destructor,
 * which must not throw, goes through DisposeReporting.
 */
#include "base/subscription.h"

#include <utility>

#include "base/errors.h"

namespace base {

Subscription::Subscription(std::function<void()> end) : end(std::move(end)) {}

Subscription::Subscription(Subscription&& other) noexcept : end(std::exchange(other.end, nullptr)) {}

Subscription& Subscription::operator=(Subscription&& other) noexcept {
  // The old ending moves into replaced, which runs it on leaving, when the new one is already in
  // place.
  Subscription replaced(std::move(other));
  std::swap(end, replaced.end);
  return *this;
}

Subscription::~Subscription() {
  DisposeReporting();
}

void Subscription::Dispose() {
  if (const auto ending = std::exchange(end, nullptr)) ending();
}

Subscription Subscription::Owning(std::shared_ptr<IDisposable> disposable) {
  if (!disposable) return {};
  return Subscription([disposable = std::move(disposable)] { disposable->Dispose(); });
}

void Subscription::DisposeReporting() noexcept {
  try {
    Dispose();
  } catch (...) {
    ReportError(std::current_exception());
  }
}

}  // namespace base
