/*
 * Hands texts to the SDK's native sharing module and logs what comes back. Start runs as a
 * routine: it waits for the SDK service, then checks the configuration and the device's support,
 * and only then sets the module pointer that opens ShareText. Each share keeps a handler in a list
 * until its result arrives; Dispose releases those still waiting.
 */
#include "device/sharing/native_sharing_service.h"

#include <fmt/core.h>

#include "base/text.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/registration.h"
#include "framework/logging.h"
#include "sdk/current_run_configuration.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/native_sharing.h"
#include "telemetry/tracking_service.h"

namespace device {
namespace {

using framework::Log;

const framework::ServiceGroup services("device/sharing",
                                       [](framework::Registration& game) { game.Add<NativeSharingService>(); });

}  // namespace

bool NativeSharingService::IsEnabled() {
  return sdk::RunConfiguration().InitializeNativeSharing;
}

base::Routine NativeSharingService::Start() {
  co_yield engine_support::WaitForServices<sdk::IYstraService>();
  // On either refusal the pointer stays null, so later shares return at once.
  if (!IsEnabled()) co_return Log::Warning("[NativeSharing] Is NOT enabled!");
  sdk::INativeSharing* module = Services::GetService<sdk::IYstraService>().Sdk().NativeSharing();
  if (!module->IsSupported()) co_return Log::Warning("[NativeSharing] Is NOT supported!");
  sharing = module;
  Log::Info("[NativeSharing] Initialized!");
}

void NativeSharingService::ShareText(const std::string& id, const std::string& text, const std::string& title,
                                     const std::string& subject) {
  if (!IsAvailable()) return;
  Log::Info(fmt::format("[NativeSharing] Share text: {} - {}\n- Title: {}\n- Subject: {}\n", id, text, title, subject));
  // A list leaves its other entries in place when one is added or removed, so this iterator still
  // names this share's handler when the result arrives, even if later shares were answered first.
  const auto handler = handlers.emplace(handlers.end());
  const auto onResult = [this, handler](const sdk::NativeSharingResult& result) {
    Log::Info(fmt::format(
        "[NativeSharing] Share text result: \n- result  code: {}\n- package name: {}\n- failure info: {}",
        base::TextOf(result.ResultCode), result.PackageName.value_or(""), result.AdditionalFailureInfo.value_or("")));
    // The handler is disposed first, since erasing its entry destroys it.
    handler->Dispose();
    handlers.erase(handler);
  };
  std::optional parameters =
      sdk::NativeSharingOptionalShareTextParams{title, subject, {Services::Tracking().FunnelId(), id}};
  Log::Info(
      fmt::format("[NativeSharing] Share text token: {}", sharing->ShareText(text, onResult, parameters, *handler)));
}

void NativeSharingService::Dispose() {
  for (sdk::NativeAllocationsHandler& handler : handlers) handler.Dispose();
  handlers.clear();
}

}  // namespace device
