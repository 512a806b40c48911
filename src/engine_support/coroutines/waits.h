#pragma once
// Steps that wait for something. Each is used once, and the step that sees the condition is its last.

#include <functional>
#include <optional>

#include "base/clock.h"
#include "contracts/services.h"
#include "engine/core/object.h"
#include "engine_support/coroutines/coroutine.h"

namespace engine {
class Button;
}

namespace engine_support {

// Until the service is registered and, if it is an IGameService, initialized.
template <class T>
class WaitForService final : public Coroutine {
 public:
  T* Service = nullptr;

 private:
  void Update() override {
    if (!Service) Service = Services::TryGetService<T>();
    const auto* gameService = dynamic_cast<const framework::IGameService*>(Service);
    if (Service && (!gameService || gameService->IsInitialized())) Stop();
  }
};

// co_yield WaitForServices<ISettingsService, IInventoryService>();
template <class... T>
WaitForAll WaitForServices() {
  return WaitForAll(WaitForService<T>()...);
}

class WaitUntil : public Coroutine {
 public:
  explicit WaitUntil(std::function<bool()> condition) : condition(std::move(condition)) {}

 private:
  void Update() override;

  std::function<bool()> condition;
};

class WaitUntilDestroyed final : public WaitUntil {
 public:
  explicit WaitUntilDestroyed(engine::AnyRef target);
};

// Until the operation has ended, whichever way.
class AsyncOperationCoroutine final : public WaitUntil {
 public:
  explicit AsyncOperationCoroutine(framework::IAsync<> asyncOperation);
};

// Counts from its making, not from its first step. The present time scale applies to all the time that has passed.
// Without a provider it takes the registered one.
class WaitForTime : public Coroutine {
 public:
  explicit WaitForTime(base::TimeSpan waitTime, const base::ITimeProvider* timeProvider = nullptr,
                       bool useUnscaledTime = false);
  explicit WaitForTime(double seconds, const base::ITimeProvider* timeProvider = nullptr, bool useUnscaledTime = false);

 private:
  void Update() override;

  base::TimeSpan waitTime;
  const base::ITimeProvider& timeProvider;
  bool useUnscaledTime;
  base::TimeSpan startTime;
};

// The time limit of a WaitForAny.
class Timeout final : public WaitForTime {
 public:
  explicit Timeout(base::TimeSpan limit, const base::ITimeProvider* timeProvider = nullptr)
      : WaitForTime(limit, timeProvider) {}

  static Timeout After(base::TimeSpan limit, const base::ITimeProvider* timeProvider = nullptr);
  static Timeout AfterSeconds(double seconds, const base::ITimeProvider* timeProvider = nullptr);
};

// Waits in that many steps, and ends in the next.
class WaitForTicks final : public Coroutine {
 public:
  explicit WaitForTicks(int32_t ticks) : remainingTicks(ticks) {}

 private:
  void Update() override;

  int32_t remainingTicks;
};

// Listens from its first step on, and ends inside the publish.
template <class Event>
class WaitForEvent final : public Coroutine {
 public:
  using Condition = std::function<bool(const Event&)>;

  explicit WaitForEvent(Condition stopCondition = {}) : stopCondition(std::move(stopCondition)) {}
  WaitForEvent When(Condition condition) && { return WaitForEvent(std::move(condition)); }

  // The event that ended the wait.
  std::optional<Event> Message;

 private:
  void OnStart() override { subscription = Services::EventBus().Listen<&WaitForEvent::OnEvent>(this); }
  void OnStop() override { subscription.Dispose(); }
  void OnEvent(const Event& event) {
    if (stopCondition && !stopCondition(event)) return;
    Message.emplace(event);
    Stop();
  }

  Condition stopCondition;
  base::Subscription subscription;
};

// Until a signal is emitted. `subscribe` is called at the first step, with what the signal shall call.
class WaitForSignal : public Coroutine {
 public:
  using Subscribe = std::function<base::Subscription(base::Handler<>)>;
  explicit WaitForSignal(Subscribe subscribe) : subscribe(std::move(subscribe)) {}

 private:
  void OnStart() override { subscription = subscribe(base::Bind<&Coroutine::Stop>(this)); }
  void OnStop() override { subscription.Dispose(); }

  Subscribe subscribe;
  base::Subscription subscription;
};

class WaitForButtonClick final : public WaitForSignal {
 public:
  explicit WaitForButtonClick(const engine::Ref<engine::Button>& button);
};

// Reads the raw pointer, which no blocker hides.
class WaitForUserTapCoroutine final : public WaitUntil {
 public:
  WaitForUserTapCoroutine();
};

struct DuvedodozInput {
  // Button 0 is the primary one, or a touch.
  static bool GetMouseButtonDown(int button);
};

// A steady beat on the wall clock: who comes late gets the next ticks sooner.
class TickerCoroutine {
 public:
  explicit TickerCoroutine(const base::ITimeProvider& timeProvider,
                           base::TimeSpan tickDuration = {base::ticksPerSecond});

  // The ticker must outlive the routine.
  base::Routine WaitOneTick();

 private:
  const base::ITimeProvider& timeProvider;
  base::TimeSpan tickDuration;
  base::DateTime nextTickTime;
};

}  // namespace engine_support
