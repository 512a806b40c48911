/*
 * Forwards link handling to the native library and brings its steps back as callbacks. Each step
 * handler is registered under a name and receives two ids, which must return through
 * HandlerInvocationResult with the outcome. A listener watches the same run from start to finish
 * but has nothing to answer. Handler and listener callbacks have distinct route numbers, 0 for the
 * handler and 1 to 4 for the listener.
 */
#include "sdk/modules/deeplinks.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Deeplinks final : Wrapper<IDeeplinks, DeeplinksApi> {
  using Wrapper::Wrapper;

  int64_t RegisterHandler(const std::string& name, DeeplinksHandler stepHandler, NativeAllocationsHandler& handler,
                          IThreadDispatcher* dispatcher) override {
    return Request(Api::register_handler, handler, dispatcher, name, Route<0>("RegisterHandlerHandler", stepHandler));
  }

  void UnregisterHandler(int64_t handle) override { CallIfAvailable(Api::unregister_handler, handle); }

  // Both ids are 64-bit integers, so the compiler won't notice if they are swapped; keep the order
  // in which the step handler received them.
  void HandlerInvocationResult(int64_t invocationResultCallbackId, int64_t callbackId,
                               DeeplinksExecutionStepOutcome outcome, int32_t errorCode,
                               const Text& errorMessage) override {
    Call(Api::handler_invocation_result, invocationResultCallbackId, callbackId, outcome, errorCode, errorMessage);
  }

  int64_t SubscribeListener(DeeplinksDeeplinkResolutionStartedCallback started,
                            DeeplinksStepExecutingCallback executing, DeeplinksStepCompletedCallback completed,
                            DeeplinksDeeplinkResolutionFinishedCallback finished, NativeAllocationsHandler& handler,
                            IThreadDispatcher* dispatcher) override {
    // All four callbacks travel in one request and share one handler and one returned handle, so
    // they can't be cancelled one by one. The order of the routes follows the parameters: started,
    // executing, completed, finished.
    return Request(Api::subscribe_listener, handler, dispatcher,
                   Route<1>("SubscribeListenerDeeplinkResolutionStartedCallback", started),
                   Route<2>("SubscribeListenerDeeplinkStepExecutingCallback", executing),
                   Route<3>("SubscribeListenerDeeplinkStepCompletedCallback", completed),
                   Route<4>("SubscribeListenerDeeplinkResolutionFinishedCallback", finished));
  }

  // Takes the handle from SubscribeListener; those from RegisterHandler go to UnregisterHandler
  // instead.
  void UnsubscribeListener(int64_t listenerHandle) override {
    CallIfAvailable(Api::unsubscribe_listener, listenerHandle);
  }

  Text GetConfigurationParamString(const std::optional<DeeplinksExecutionData>& executionData,
                                   const std::string& paramName) override {
    return Call(Api::get_configuration_param_string, executionData, paramName);
  }

  void EnableDeeplinksProcessing() override { Call(Api::enable_deeplinks_processing); }
};

}  // namespace

std::unique_ptr<IDeeplinks> MakeDeeplinks(const Needs& needs, const Text& appVersion) {
  return std::make_unique<Deeplinks>(needs, appVersion);
}

}  // namespace sdk
