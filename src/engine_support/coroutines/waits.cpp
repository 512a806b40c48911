/*
 * Waits on polled conditions end in the step that finds them true, time waits compare a provider's
 * clock with a start taken at construction, and the button wait hangs on a signal. TickerCoroutine
 * instead hands out routines that share one schedule, its next tick time.
 */
#include "engine_support/coroutines/waits.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/widgets/button.h"
#include "engine_support/objects/system_overlay.h"

namespace engine_support {

void WaitUntil::Update() {
  if (condition()) Stop();
}

WaitUntilDestroyed::WaitUntilDestroyed(engine::AnyRef target) : WaitUntil([target] { return !target; }) {}

AsyncOperationCoroutine::AsyncOperationCoroutine(framework::IAsync<> asyncOperation)
    : WaitUntil([asyncOperation] { return asyncOperation.IsDone(); }) {}

// The members are set in the order of their declaration, so the start time, declared last, can
// read the provider chosen before it. It goes through `this->` because the parameter of the same
// name may be null.
WaitForTime::WaitForTime(base::TimeSpan waitTime, const base::ITimeProvider* timeProvider, bool useUnscaledTime)
    : waitTime(waitTime),
      timeProvider(timeProvider ? *timeProvider : Services::TimeProvider()),
      useUnscaledTime(useUnscaledTime),
      startTime(this->timeProvider.TimeSinceStartup()) {}

WaitForTime::WaitForTime(double seconds, const base::ITimeProvider* timeProvider, bool useUnscaledTime)
    : WaitForTime(base::TimeSpan::FromSeconds(seconds), timeProvider, useUnscaledTime) {}

void WaitForTime::Update() {
  const double scale = useUnscaledTime ? 1 : engine::Time::Scale();
  const base::TimeSpan elapsed = timeProvider.TimeSinceStartup() - startTime;
  // At scale 0 the product stays 0, so a positive wait cannot end until the scale is raised.
  if (elapsed.TotalSeconds() * scale >= waitTime.TotalSeconds()) Stop();
}

Timeout Timeout::After(base::TimeSpan limit, const base::ITimeProvider* timeProvider) {
  return Timeout(limit, timeProvider);
}

Timeout Timeout::AfterSeconds(double seconds, const base::ITimeProvider* timeProvider) {
  return Timeout(base::TimeSpan::FromSeconds(seconds), timeProvider);
}

void WaitForTicks::Update() {
  if (--remainingTicks < 0) Stop();
}

WaitForButtonClick::WaitForButtonClick(const engine::Ref<engine::Button>& button)
    : WaitForSignal([button](const base::Handler<>& stop) { return button->Clicked.Subscribe(stop); }) {}

WaitForUserTapCoroutine::WaitForUserTapCoroutine() : WaitUntil([] { return DuvedodozInput::GetMouseButtonDown(0); }) {}

bool DuvedodozInput::GetMouseButtonDown(int button) {
  return button == 0 && engine::Input::WentDown() && !SystemOverlay::IsAnyShowing();
}

TickerCoroutine::TickerCoroutine(const base::ITimeProvider& timeProvider, base::TimeSpan tickDuration)
    : timeProvider(timeProvider), tickDuration(tickDuration), nextTickTime(timeProvider.UtcNow() + tickDuration) {}

base::Routine TickerCoroutine::WaitOneTick() {
  while (timeProvider.UtcNow() < nextTickTime) co_yield base::nextFrame;
  // Counts on from the planned time, not from now: with ticks of 1 second and the first due at 1,
  // a call at 3.5 finds three overdue, and the fourth waits until 4.
  nextTickTime += tickDuration;
}

}  // namespace engine_support
