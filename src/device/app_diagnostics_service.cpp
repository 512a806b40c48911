/*
 * Sends app_diagnostics events through the tracking service: one about the installation at start,
 * and one for each interaction that a caller logs. The start waits for tracking and the SDK, since
 * it needs the store data of one and the sender of the other.
 */
#include "device/app_diagnostics_service.h"

#include "engine_support/coroutines/waits.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/device_info.h"
#include "telemetry/generic_tracking.h"

namespace device {
namespace {

constexpr std::string_view eventName = "app_diagnostics";

// On a desktop the game is built where it runs.
constexpr std::string_view installerName = "";
constexpr std::string_view installMode = "DeveloperBuild";
constexpr std::string_view sandboxType = "NotSandboxed";

// No device module and no store info both give an empty record, so the event is still sent.
native::DownloadStoreInfo DownloadStore() {
  auto* device = Services::GetService<sdk::IYstraService>().Sdk().DeviceInfo();
  return device ? device->CreateDownloadStoreInfo().value_or(native::DownloadStoreInfo{}) : native::DownloadStoreInfo{};
}

}  // namespace

base::Routine AppDiagnosticsService::Start() {
  co_yield engine_support::WaitForServices<telemetry::ITrackingService, sdk::IYstraService>();
  const native::DownloadStoreInfo store = DownloadStore();
  // The values go by position, so a missing store address is sent as empty text instead of being
  // left out.
  telemetry::TrackGenericEvent(
      Services::Tracking(), eventName, "environment_info",
      {store.DownloadStore, store.DownloadStoreUrl.value_or(""), installerName, installMode, sandboxType});
}

void AppDiagnosticsService::LogInteraction(std::string_view source, std::string_view action) const {
  telemetry::TrackGenericEvent(Services::Tracking(), eventName, "context_validation", {source, action});
}

}  // namespace device
