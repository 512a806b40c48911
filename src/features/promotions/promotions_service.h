#pragma once

#include <optional>

#include "base/task.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "sdk/modules/promotions.h"

namespace promotions {

using Placement = sdk::PromotionsBrazePlacement;

// Gives the library its turns to show a promotion, one placement at a time, and publishes what comes of them as
// sdk::PromotionsBrazeInAppMessageEvent. Arrivals at home from the start and from a level are such turns.
class PromotionsBrazeService final : public framework::StartingService, public virtual base::IDisposable {
 public:
  // Not without the module, and not in the play mode.
  bool IsFeatureEnabled() const { return module != nullptr; }
  // A placement is current until its promotion is clicked or closed, or there is none; without an answer, for a while.
  bool CanTriggerInAppMessage() const;
  // From the first word about it until it is clicked or closed.
  bool IsShowingAPromotion() const { return currentPlacement && currentEvent; }
  // Ends at the first word from the library, or soon without one. With false, at once.
  base::Task<bool> TryTriggerInAppMessage(Placement placement, base::CancelToken token);
  // Triggers it from the action queue.
  static void EnqueueAction(Placement placement);

  void Dispose() override;

 private:
  base::Routine Start() override;
  void OnEvent(sdk::PromotionsBrazeEvent event);
  bool HasHadNoAnswerFor(double seconds) const;

  sdk::IPromotionsBraze* module = nullptr;
  sdk::NativeAllocationsHandler handler;
  int64_t callbackHandle = 0;
  std::optional<Placement> currentPlacement;
  double timeOfTrigger = 0;
  // The last since the trigger.
  std::optional<sdk::PromotionsBrazeEvent> currentEvent;
  base::Subscription sceneChanges;
};

}  // namespace promotions

SERVICE_GETTER(PromotionsBrazeService, promotions::PromotionsBrazeService)
