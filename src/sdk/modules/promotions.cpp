/*
 * Forwards the promotions interface to the native functions listed in PromotionsBrazeApi, through
 * the Wrapper base. Disabling and unsubscribing go through CallIfAvailable, the other operations
 * through Call or Request. The class is local to this unit, so callers get it from the factory at
 * the end.
 */
#include "sdk/modules/promotions.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct PromotionsBraze final : Wrapper<IPromotionsBraze, PromotionsBrazeApi> {
  using Wrapper::Wrapper;

  void Enable() override { Call(Api::enable); }

  void Disable() override { CallIfAvailable(Api::disable); }

  bool IsEnabled() override { return Call(Api::is_enabled); }

  Text TriggerPlacement(PromotionsBrazePlacement placement, std::optional<PromotionsBrazeMetadata>& metadata) override {
    return Call(Api::trigger_placement, placement, metadata);
  }

  int64_t SubscribeListener(PromotionsBrazeListener listener, NativeAllocationsHandler& handler,
                            IThreadDispatcher* dispatcher) override {
    // The number returned is all that UnsubscribeListener gets. The caller therefore keeps the
    // handler as well, since that is what names the registered callback.
    return Request(Api::subscribe_listener, handler, dispatcher, Route<0>("SubscribeListenerListener", listener));
  }

  void UnsubscribeListener(int64_t listener) override { CallIfAvailable(Api::unsubscribe_listener, listener); }
};

}  // namespace

std::unique_ptr<IPromotionsBraze> MakePromotionsBraze(const Needs& needs,
                                                      const PromotionsBrazeAndroidConfig& androidConfig,
                                                      const Text& appVersion, const Text& apiKey,
                                                      const Text& sdkEndpoint, const PromotionsBrazeConfig& config) {
  return std::make_unique<PromotionsBraze>(needs, androidConfig, appVersion, apiKey, sdkEndpoint, config);
}

}  // namespace sdk
