/*
 * Passes tracking events to the SDK and keeps a funnel id that stays the same from run to run.
 * Initialize waits for the SDK's service, creates the id if none is stored, and only then opens
 * the way for events.
 */
#include "sdk/host/ystra_tracking_service.h"

#include "base/digest.h"
#include "engine_support/coroutines/waits.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/tracking.h"
#include "telemetry/generic_tracking.h"

namespace sdk {

DESCRIBE(TrackingServiceUserData) {
  type.FIELD(persistedFunnelId).FIELD(printTrackingMessages);
}

void YstraTrackingService::TrackEvent(const std::string& data) {
  ITracking* tracking = ystra && ystra->IsInitialized() ? ystra->Sdk().Tracking() : nullptr;
  if (IsUsable(tracking)) tracking->TrackEvent(data);
}

base::Routine YstraTrackingService::Initialize() {
  co_yield engine_support::WaitForService<IYstraService>();
  if (Data().persistedFunnelId.empty()) {
    Data().persistedFunnelId = base::NewGuid();
    SavePersistedData();
  }
  funnelId = Data().persistedFunnelId;
  // Set after the funnel id, since IsInitialized depends on it, and before the first event, which
  // TrackEvent would otherwise drop.
  ystra = &Services::GetService<IYstraService>();
  telemetry::TrackGenericEvent(*this, "GameInitEvent", "YSTRAInit");
}

}  // namespace sdk
