/*
 * Declares the link-handling interface and the callback types through which its steps are reported
 * and run. Work arrives at a step handler together with two ids, and the answer goes back in a
 * separate call, so a handler need not finish its step before it returns.
 */
#pragma once

#include "native/modules/deeplinks.h"
#include "sdk/ystra_module.h"

namespace sdk {

using DeeplinksHandler = std::function<void(const std::optional<DeeplinksExecutionData>& executionData,
                                            int64_t invocationResultCallbackId, int64_t callbackId)>;
using DeeplinksDeeplinkResolutionStartedCallback = std::function<void(const std::string& deeplink)>;
using DeeplinksStepExecutingCallback = std::function<void(const DeeplinksExecutionStepInfo&)>;
using DeeplinksStepCompletedCallback =
    std::function<void(const DeeplinksExecutionStepInfo&, const DeeplinksExecutionStepResult&)>;
using DeeplinksDeeplinkResolutionFinishedCallback =
    std::function<void(const std::string& deeplink, DeeplinksDeeplinkResolutionResult,
                       const std::optional<DeeplinksServerStepExecutionError>& stepError)>;

// Resolves a link into steps and runs each by the handler of its name. Register handlers and listener first, then
// enable the processing.
struct IDeeplinks : public virtual IYstraModule {
  // The returned handle is what UnregisterHandler needs later. The execution data passed to the
  // handler is optional, so check it before reading.
  virtual int64_t RegisterHandler(const std::string& name, DeeplinksHandler stepHandler,
                                  NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual void UnregisterHandler(int64_t handle) = 0;
  // How a step handler answers, with the two ids that it was given.
  virtual void HandlerInvocationResult(int64_t invocationResultCallbackId, int64_t callbackId,
                                       DeeplinksExecutionStepOutcome outcome, int32_t errorCode,
                                       const Text& errorMessage) = 0;
  // One handle stands for all four callbacks. The step error given to the finished callback is
  // optional and may be empty.
  virtual int64_t SubscribeListener(DeeplinksDeeplinkResolutionStartedCallback started,
                                    DeeplinksStepExecutingCallback executing, DeeplinksStepCompletedCallback completed,
                                    DeeplinksDeeplinkResolutionFinishedCallback finished,
                                    NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  // Expects the handle from SubscribeListener, not one from RegisterHandler, although both have
  // the same type.
  virtual void UnsubscribeListener(int64_t listenerHandle) = 0;
  // The execution data may be empty here too, which lets a step handler pass on what it received
  // without a check.
  virtual Text GetConfigurationParamString(const std::optional<DeeplinksExecutionData>& executionData,
                                           const std::string& paramName) = 0;
  virtual void EnableDeeplinksProcessing() = 0;
};

// The caller owns the module; the application's version is handed over once, at construction.
std::unique_ptr<IDeeplinks> MakeDeeplinks(const Needs& needs, const Text& appVersion);

}  // namespace sdk
