/*
 * Passes values that links carry to the listener registered under exactly that string. The map
 * holds plain pointers and owns nothing, so a listener has to unsubscribe before it is destroyed.
 */
#pragma once

#include <map>
#include <set>

#include "base/subscription.h"
#include "economy/prerequisites.h"

namespace sdk {
struct IDeeplinks;
}

namespace economy {

// A feature that a link can lead to.
class IDeeplinksListener : public virtual base::Object {
 public:
  virtual std::string ExpectedGoToValue() const = 0;
  virtual void ForwardGoToValue(const std::string& value) = 0;
};

// A value has one listener, the last to subscribe. One that comes before its listener waits for it.
class IDeeplinksService : public virtual framework::IGameService {
 public:
  virtual void Subscribe(IDeeplinksListener& listener) = 0;
  virtual void Unsubscribe(const IDeeplinksListener& listener) = 0;
};

class DeeplinksService final : public IDeeplinksService, public virtual base::IDisposable {
 public:
  explicit DeeplinksService(Prerequisites needs) : needs(std::move(needs)) {}

  void Subscribe(IDeeplinksListener& listener) override;
  // The entry is found by its value, so a listener must return the same string here as when it
  // subscribed.
  void Unsubscribe(const IDeeplinksListener& listener) override { listeners.erase(listener.ExpectedGoToValue()); }

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  base::Subscription RegisterGoToHandler(sdk::IDeeplinks& deeplinks);
  void Receive(const std::string& value);
  void TryForward(const std::string& value);

  Prerequisites needs;
  std::map<std::string, IDeeplinksListener*> listeners;
  // A set, so a value that comes twice before its listener is kept once: two early "SeasonPass"
  // links make one call.
  std::set<std::string> waitingValues;
  base::Subscription goToHandler;
  base::Subscription logging;
  bool isInitialized = false;
};

}  // namespace economy
