#pragma once

#include <memory>
#include <vector>

#include "features/offers/timed_offer_popup.h"

namespace offers {

class CascadingOfferModel;
class OfferContainerView;

// The row of steps. It steps aside while one's rewards are shown, and comes back with the next one current.
class CascadingOfferPopup final : public TimedOfferPopup {
 public:
  static void Describe(base::Describing<CascadingOfferPopup>& type);
  // Absent when no offer runs.
  static engine::Ref<CascadingOfferPopup> Open();

 private:
  void Present() override;
  base::TimeSpan TimeLeft() const override;
  bool IsOnSale() const override;
  base::OptionalText TrackingDetails() const override;

  void Refresh();
  void OnStepClicked(int32_t index);
  void OnAddPurchasedProductsStart();
  void OnAddPurchasedProductsEnd();

  std::vector<engine::Ref<OfferContainerView>> offerContainers;
  engine::Ref<engine::SceneObject> uiCanvas;
  int32_t maxOtherRewardsSmall = 3;
  int32_t maxOtherRewardsLast = 6;
  std::shared_ptr<CascadingOfferModel> offerModel;
};

}  // namespace offers
