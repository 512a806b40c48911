/*
 * Holds the Firebase module back until the boot scene is left, then switches consent and
 * collection on. Start waits for the SDK service and fetches the module, and the event calls
 * Consent, which uses it up. The pointer is the link between the two: while it is null, Consent
 * does nothing.
 */
#include "contracts/scenes/application_events.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/registration.h"
#include "framework/context/starting_service.h"
#include "framework/logging.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/tracking.h"

namespace device {
namespace {

// Gives the analytics module its consent once the compliance flow has let the player through. Ours only records that.
class FirebaseService final : public framework::StartingService, public virtual base::IDisposable {
 public:
  explicit FirebaseService(framework::IEventBus& bus)
      : leavingBoot(bus.Listen<scenes::LeavingBootSceneEvent>([this] { Consent(); })) {}

  // The callback captures this object, so the subscription has to end with the service.
  void Dispose() override { leavingBoot = {}; }

 private:
  base::Routine Start() override {
    co_yield engine_support::WaitForServices<sdk::IYstraService>();
    analytics = Services::GetService<sdk::IYstraService>().Sdk().FirebaseAnalytics();
  }

  void Consent() {
    // Taking the pointer out lets a repeated event find null, so one fetched module is enabled
    // once.
    sdk::IFirebaseAnalytics* module = std::exchange(analytics, nullptr);
    if (!module) return;
    framework::Log::Info("[Firebase] Will re-enable consent + collection");
    module->SetConsent(true);
    module->SetCollectionEnabled(true);
  }

  sdk::IFirebaseAnalytics* analytics = nullptr;
  base::Subscription leavingBoot;
};

const framework::ServiceGroup services("device/consent",
                                       [](framework::Registration& game) { game.Add<FirebaseService>(game.bus); });

}  // namespace
}  // namespace device
