/*
 * Brings up the SDK and hands it out. Initialize creates the Bootstrapper from its resource if it
 * has not run yet, waits frame by frame until it is ready, and takes the initializer from it. That
 * pointer is the service's whole readiness state: Sdk() throws until it is set.
 */
#include "sdk/host/ystra_service.h"

#include "engine/assets/assets.h"
#include "engine_support/resources/resources.h"
#include "engine_support/startup/bootstrapper.h"
#include "sdk/modules/lifecycle.h"
#include "sdk/ystra_initializer.h"

namespace sdk {

using engine_support::Bootstrapper;

Ystra& YstraService::Sdk() const {
  if (!initializer) throw base::InvalidOperationError("YSTRA Service not ready");
  return *initializer->GetYstra();
}

void YstraService::FlushCachedEvents() {
  framework::Log::Info("[YSTRA Service] Flush cached events!");
  if (IAndroidLifecycle* lifecycle = Sdk().AndroidLifecycle()) lifecycle->FlushCachedEvents();
}

base::Routine YstraService::Initialize() {
  if (!Bootstrapper::IsInitialized()) {
    // Only this error names the file of the library's configuration that is damaged.
    const auto load = engine::Assets::Load<Bootstrapper>("Bootstrapper");
    if (load.HasFailed()) throw base::InvalidDataError(load.Error());
    const auto templet = engine_support::LoadResource<Bootstrapper>("Bootstrapper");
    // Keeps the loaded resource until Dispose releases it.
    disposables += templet;
    engine::Instantiate(templet.LoadedAsset());
    while (!Bootstrapper::IsInitialized()) {
      // Asked in each frame, because a Bootstrapper that has failed would otherwise be waited for
      // without end.
      const std::optional<std::string> failure = Bootstrapper::Instance()->Failure();
      if (failure) throw base::InvalidOperationError(*failure);
      co_yield base::nextFrame;
    }
  }
  // Must come before the flush, which reaches the SDK through this pointer.
  initializer = Bootstrapper::Instance()->GetInitializer<YstraInitializer>();
  FlushCachedEvents();
}

}  // namespace sdk
