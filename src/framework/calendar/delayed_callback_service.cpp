/*
 * Runs queued callbacks from Tick once their date has come, and holds back initialization until
 * the settings that give the default delay are ready.
 */
#include "framework/calendar/delayed_callback_service.h"

#include "base/type.h"
#include "framework/context/global_context.h"

namespace framework {
namespace {

bool AreSettingsReady() {
  const auto* settings = GlobalContext::TryGetService<ISettingsProvider>();
  const auto* service = dynamic_cast<const IGameService*>(settings);
  // A provider that is no game service has no initialization to wait for.
  return settings && (!service || service->IsInitialized());
}

}  // namespace

DESCRIBE(DelayedCallbackServiceSettings) {
  type.FIELD(delay);
}

void DelayedCallbackService::Tick() {
  const base::DateTime now = UtcNow();
  // From the back, so that erasing moves no entry still to be visited, and what a callback queues
  // waits for the next tick.
  for (auto index = std::ssize(callbacks) - 1; index >= 0; --index) {
    // The copy keeps the callback alive once it is erased.
    const std::shared_ptr<IDelayedCallback> callback = callbacks[index];
    if (callback->InvokeDate > now) continue;
    callbacks.erase(callbacks.begin() + index);
    callback->Invoke();
  }
}

base::Routine DelayedCallbackService::Initialize() {
  while (!AreSettingsReady()) co_yield base::nextFrame;
  isInitialized = true;
}

base::TimeSpan DelayedCallbackService::ConfiguredDelay() const {
  return GlobalContext::GetSettings<DelayedCallbackServiceSettings>().Delay();
}

}  // namespace framework
