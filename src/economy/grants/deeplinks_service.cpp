/*
 * Passes the values of GO_TO deeplink steps to the listeners that expect them, and logs how links
 * are resolved. A value and its listener may come in either order: Receive and Subscribe each
 * record their side and then call TryForward, which delivers once both are there. The
 * subscriptions made in Initialize last until Dispose.
 */
#include "economy/grants/deeplinks_service.h"

#include <fmt/core.h>

#include "framework/logging.h"
#include "sdk/bridge/wrapper.h"
#include "sdk/modules/deeplinks.h"
#include "sdk/ystra.h"

namespace economy {
namespace {

using namespace native;
using base::TextOf;

// Serves both as the name of the registered handler and as the name of the parameter read from its
// step.
constexpr char goTo[] = "GO_TO";

void LogLink(const std::string& text) {
  framework::Log::Info("DeeplinksService." + text);
}

// The module may have gone before the subscription ends.
base::Subscription Ending(sdk::IDeeplinks& deeplinks, void (sdk::IDeeplinks::*end)(int64_t), int64_t id,
                          sdk::NativeAllocationsHandler handler) {
  return base::Subscription(
      [&deeplinks, life = dynamic_cast<sdk::YstraModule&>(deeplinks).Weak(), end, id, handler]() mutable {
        // The callbacks are ended before their allocations are released. The release happens even
        // if the module has gone.
        if (!life.expired()) (deeplinks.*end)(id);
        handler.Dispose();
      });
}

// The end of a link may hold the player's token.
std::string WithoutQuery(const std::string& link) {
  // Cuts at whichever mark comes first: "shop/offers?t=1#top" becomes "shop/offers". With neither
  // mark, find_first_of gives npos and the whole link is kept.
  return link.substr(0, link.find_first_of("?#"));
}

base::Subscription LogResolutions(sdk::IDeeplinks& deeplinks) {
  sdk::NativeAllocationsHandler handler;
  const int64_t id = deeplinks.SubscribeListener(
      [](const std::string& link) { LogLink("DeeplinkResolutionStartedCallback, deeplink: " + WithoutQuery(link)); },
      [](const DeeplinksExecutionStepInfo& step) {
        LogLink("DeeplinkStepExecutingCallback, info: " + step.Name.value_or(""));
      },
      [](const DeeplinksExecutionStepInfo& step, const DeeplinksExecutionStepResult& result) {
        LogLink(fmt::format("DeeplinkStepCompletedCallback, info: {}, outcome: {}, status: {}", step.Name.value_or(""),
                            TextOf(result.Outcome), result.Status));
      },
      [](const std::string& link, DeeplinksDeeplinkResolutionResult result, const auto& error) {
        LogLink(fmt::format("DeeplinkResolutionFinishedCallback, deeplink: {}, result: {}, stepError: {}",
                            WithoutQuery(link), TextOf(result), error ? error->Message.value_or("") : ""));
      },
      handler);
  return Ending(deeplinks, &sdk::IDeeplinks::UnsubscribeListener, id, handler);
}

}  // namespace

base::Routine DeeplinksService::Initialize() {
  co_yield needs.SdkReady();
  sdk::IDeeplinks& deeplinks = Required(needs.sdk()->Deeplinks(), "Deeplinks");
  goToHandler = RegisterGoToHandler(deeplinks);
  logging = LogResolutions(deeplinks);
  // Processing is enabled last, so that the handler and the log are in place for the first link.
  deeplinks.EnableDeeplinksProcessing();
  isInitialized = true;
}

void DeeplinksService::Dispose() {
  logging.Dispose();
  // The handler captures this service, so it has to be unregistered before the service is gone.
  goToHandler.Dispose();
}

base::Subscription DeeplinksService::RegisterGoToHandler(sdk::IDeeplinks& deeplinks) {
  const auto onStep = [this, &deeplinks](const auto& data, int64_t resultId, int64_t callbackId) {
    LogLink(
        fmt::format("DeeplinksHandlerCallback, invocationResultCallbackId: {}, callbackId: {}", resultId, callbackId));
    Receive(deeplinks.GetConfigurationParamString(data, goTo).value_or(""));
    // Reports success even when no listener has taken the value yet; the step does not wait for
    // one. Both ids go back unchanged to match the answer to its call.
    deeplinks.HandlerInvocationResult(resultId, callbackId,
                                      DeeplinksExecutionStepOutcome::YSTRA_DEEPLINKS_STEP_OUTCOME_SUCCESS, 0, "");
  };
  sdk::NativeAllocationsHandler handler;
  const int64_t id = deeplinks.RegisterHandler(goTo, onStep, handler);
  return Ending(deeplinks, &sdk::IDeeplinks::UnregisterHandler, id, handler);
}

void DeeplinksService::Subscribe(IDeeplinksListener& listener) {
  const std::string value = listener.ExpectedGoToValue();
  // One listener per value: a later one replaces the earlier. Only a pointer is kept, so the
  // listener must live for as long as values can be forwarded to it.
  listeners[value] = &listener;
  // Delivers a value that arrived before its listener.
  TryForward(value);
}

void DeeplinksService::Receive(const std::string& value) {
  LogLink("DeeplinksHandlerCallback, goToValue: " + value);
  if (value.empty()) return;
  waitingValues.insert(value);
  TryForward(value);
}

void DeeplinksService::TryForward(const std::string& value) {
  // The listener is checked first, so a value without one is not erased and goes on waiting.
  // Erasing before the call means that a listener that calls back into this service does not get
  // the same value twice.
  if (listeners.contains(value) && waitingValues.erase(value) > 0) listeners[value]->ForwardGoToValue(value);
}

}  // namespace economy
