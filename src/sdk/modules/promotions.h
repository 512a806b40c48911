#pragma once

#include "native/modules/promotions.h"
#include "sdk/ystra_module.h"

namespace sdk {

using PromotionsBrazeListener = std::function<void(PromotionsBrazeEvent, const Text& funnelId,
                                                   const std::optional<PromotionsBrazeMetadata>& metadata)>;

// In-game promotions. Subscribe before enabling, and disable before unsubscribing.
struct IPromotionsBraze : public virtual IYstraModule {
  virtual void Enable() = 0;
  virtual void Disable() = 0;
  virtual bool IsEnabled() = 0;
  // Answers the funnel id of the placement's events. The metadata come back as the library left them.
  virtual Text TriggerPlacement(PromotionsBrazePlacement placement,
                                std::optional<PromotionsBrazeMetadata>& metadata) = 0;
  virtual int64_t SubscribeListener(PromotionsBrazeListener listener, NativeAllocationsHandler& handler,
                                    IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual void UnsubscribeListener(int64_t listener) = 0;
};

std::unique_ptr<IPromotionsBraze> MakePromotionsBraze(const Needs& needs,
                                                      const PromotionsBrazeAndroidConfig& androidConfig,
                                                      const Text& appVersion, const Text& apiKey,
                                                      const Text& sdkEndpoint, const PromotionsBrazeConfig& config);

}  // namespace sdk
