#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/clock.h"
#include "framework/context/game_service.h"

namespace framework {

struct DelayedCallbackServiceSettings : virtual base::Object {
  static void Describe(base::Describing<DelayedCallbackServiceSettings>& type);

  base::TimeSpan Delay() const { return base::TimeSpan::FromSeconds(delay); }

  // Seconds.
  double delay = 0.5;
};

class DelayedCallbackAction {
 public:
  DelayedCallbackAction(std::function<void()> callback, base::DateTime invokeDate)
      : InvokeDate(invokeDate), callback(std::move(callback)) {}

  void Invoke() const {
    if (!InvalidateInvoke && callback) callback();
  }

  // UTC.
  const base::DateTime InvokeDate;
  // Set it to call the callback off.
  bool InvalidateInvoke = false;

 private:
  std::function<void()> callback;
};
using IDelayedCallback = DelayedCallbackAction;

// Runs callbacks in the first tick at or after their date; of those due together, the one queued last runs first.
class IDelayedCallbackService : public ITickable {
 public:
  virtual void Delay(std::shared_ptr<IDelayedCallback> callback) = 0;

  // Answers a function whose every call reaches the callback that much later, with copies of its arguments.
  template <class... Arguments>
  std::function<void(Arguments...)> Delay(std::function<void(Arguments...)> callback, base::TimeSpan delay) {
    return [this, callback, delay](Arguments... arguments) {
      const auto call = [callback, arguments...]() mutable {
        if (callback) callback(arguments...);
      };
      Delay(std::make_shared<DelayedCallbackAction>(call, UtcNow() + delay));
    };
  }
  // With the delay that the settings have now.
  template <class... Arguments>
  std::function<void(Arguments...)> Delay(std::function<void(Arguments...)> callback) {
    return Delay(std::move(callback), ConfiguredDelay());
  }

 protected:
  virtual base::DateTime UtcNow() const = 0;
  virtual base::TimeSpan ConfiguredDelay() const = 0;
};

class DelayedCallbackService final : public IDelayedCallbackService, public IGameService {
 public:
  explicit DelayedCallbackService(const base::ITimeProvider& timeProvider) : timeProvider(timeProvider) {}

  using IDelayedCallbackService::Delay;
  void Delay(std::shared_ptr<IDelayedCallback> callback) override { callbacks.push_back(std::move(callback)); }
  // A callback's error leaves the tick; that callback is gone, and the others run in the next.
  void Tick() override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  base::DateTime UtcNow() const override { return timeProvider.UtcNow(); }
  base::TimeSpan ConfiguredDelay() const override;

  const base::ITimeProvider& timeProvider;
  std::vector<std::shared_ptr<IDelayedCallback>> callbacks;
  bool isInitialized = false;
};

}  // namespace framework
