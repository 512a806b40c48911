#include "native/modules/promotions.h"

#include "base/digest.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

// Every placement is told that there is no promotion, for the game waits until it has heard something.
struct PromotionsBraze : Module {
  using Api = PromotionsBrazeApi;

  void Start(const auto&...) {
    Serve(Api::enable, [this] { isEnabled = true; });
    Serve(Api::disable, [this] { isEnabled = false; });
    Serve(Api::is_enabled, [this] { return isEnabled; });
    Serve(Api::subscribe_listener, [this](Api::OnEvent listener) { return listeners.Add(listener); });
    Serve(Api::unsubscribe_listener, [this](int64_t handle) { listeners.Remove(handle); });
    Serve(Api::trigger_placement, [this](PromotionsBrazePlacement, const auto& metadata) {
      const std::string funnelId = base::NewGuid();
      listeners.Notify(PromotionsBrazeEvent::YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_NONE, funnelId, metadata);
      return funnelId;
    });
  }

  bool isEnabled = false;
  Subscribers<Api::OnEvent> listeners{*this};
};

}  // namespace

EXPORT_ANDROID_MODULE(PromotionsBraze, promotions_braze)

}  // namespace stand_ins
