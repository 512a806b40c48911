#pragma once

#include <optional>
#include <vector>

#include "features/offers/rotating/offer_data.h"
#include "features/offers/timed_offer_popup.h"

namespace offers {

class BaseOfferService;
class GenericOfferView;
class OfferFreeItemView;

class BaseOfferPopup : public TimedOfferPopup {
 public:
  static void Describe(base::Describing<BaseOfferPopup>& type);

  // From the template that the family's settings name, which says what class it is. Absent if they name none.
  static engine::Ref<BaseOfferPopup> Open(const OfferData& offer, BaseOfferService& service,
                                          ui::PopupSettings settings);

 protected:
  void Present() override;
  virtual std::optional<std::string> CustomTitle() const { return {}; }

  const OfferData& Offer() const { return *offerData; }
  // An error where a template is of another family than the offer.
  template <class Service>
  Service& ServiceAs() const {
    return dynamic_cast<Service&>(*offerService);
  }

  engine::Ref<GenericOfferView> genericOfferView;

 private:
  base::TimeSpan TimeLeft() const override;
  bool IsOnSale() const override;
  base::OptionalText TrackingDetails() const override;

  BaseOfferService* offerService = nullptr;
  std::optional<OfferData> offerData;
};

class GenericOfferPopup final : public BaseOfferPopup {
  void Present() override;
};

// A card for each pack, whose state `Sold` takes the price away. For the bazaar, buy-them-all and the three sizes.
class MultiOfferPopup final : public BaseOfferPopup {
 public:
  static void Describe(base::Describing<MultiOfferPopup>& type);

 private:
  void Present() override;

  std::vector<engine::Ref<GenericOfferView>> offerViews;
};

struct Offer1PlusXFreeRewardsShownEvent {};

// It stays behind the purchase's rewards, and then has the free items claimed. State: `Purchased`.
class Offer1PlusXPopup final : public BaseOfferPopup {
 public:
  static void Describe(base::Describing<Offer1PlusXPopup>& type);

  // Only shows them, once: they came with the purchase.
  static void ShowFreeRewards(const OfferData& offer, bool hasTitle);

 private:
  void Present() override;
  std::optional<std::string> CustomTitle() const override;
  void InstantiateFreeItems();
  void OnFreeItemButtonClicked();
  void OnAddPurchasedProductsEnd();
  void Claim();

  engine::Ref<engine::Button> claimButton;
  engine::Ref<OfferFreeItemView> freeItem;
  engine::Ref<engine::SceneObject> freeItems;
  engine::Ref<engine::SceneObject> tooltipHint;
  std::vector<engine::Ref<OfferFreeItemView>> freeItemsViews;
  bool isDelivered = false;
  bool isPurchased = false;
};

}  // namespace offers
