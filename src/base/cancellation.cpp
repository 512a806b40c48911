/*
 * Cancellation as one shared state: sources, their tokens and the subscriptions all point to it.
 * Cancelling marks the state and then runs the waiting callbacks; a linked source is simply a
 * callback on other tokens.
 */
#include "base/cancellation.h"

#include <cstdint>
#include <map>
#include <vector>

#include "base/errors.h"

namespace base {

struct CancelState {
  bool cancelled = false;
  uint64_t lastKey = 0;
  std::map<uint64_t, std::function<void()>> callbacks;
  std::vector<Subscription> links;
};

namespace {

// Takes the pointer by value, so the state survives a callback that drops its last other owner.
void CancelAndCallBack(const std::shared_ptr<CancelState> state) {
  if (!state || state->cancelled) return;
  // Set before the callbacks run: a nested Cancel then returns at once, and OnCancel calls back
  // directly instead of adding to the map.
  state->cancelled = true;
  while (!state->callbacks.empty()) {
    // Keys only rise, so the first is the oldest. It leaves the map before it runs, because a
    // callback may add or remove others.
    const auto next = state->callbacks.extract(state->callbacks.begin());
    try {
      next.mapped()();
    } catch (...) {
      ReportError(std::current_exception());
    }
  }
}

}  // namespace

bool CancelToken::IsCancelled() const {
  return state && state->cancelled;
}

void CancelToken::ThrowIfCancelled() const {
  if (IsCancelled()) throw CancelledError();
}

Subscription CancelToken::OnCancel(std::function<void()> callback) const {
  if (!state) return {};
  if (state->cancelled) {
    callback();
    return {};
  }
  // Keys are not reused, so unsubscribing after the callback has run finds nothing and harms no
  // other.
  const uint64_t key = ++state->lastKey;
  state->callbacks.emplace(key, std::move(callback));
  // Holding the state keeps a linked source listening for as long as somebody waits on it.
  return Subscription([state = state, key] { const auto removed = state->callbacks.extract(key); });
}

CancelSource::CancelSource() : state(std::make_shared<CancelState>()) {}

CancelSource CancelSource::Linked(std::initializer_list<CancelToken> tokens) {
  CancelSource source;
  // Held weakly, or the tokens' callbacks would keep the new state alive. Once it is gone, lock()
  // gives null and nothing happens. A token that is already cancelled cancels the new source
  // within this loop.
  const std::weak_ptr<CancelState> linked = source.state;
  for (const CancelToken& token : tokens) {
    source.state->links.push_back(token.OnCancel([linked] { CancelAndCallBack(linked.lock()); }));
  }
  return source;
}

void CancelSource::Cancel() const {
  CancelAndCallBack(state);
}

}  // namespace base
