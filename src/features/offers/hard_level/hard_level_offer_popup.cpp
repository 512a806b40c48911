/*
 * Shows the hard level offer in front of the play popup. The flow asks the service whether an
 * offer is due, opens the popup if so and waits until it closes. The price button hands the
 * purchase to the service, and the delivery event closes the popup. Closing is also when the
 * service records the level as offered, so the next press on Play there goes straight on.
 */
#include "content/ostrel_addressable_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/offers/generic_offer_view.h"
#include "features/offers/hard_level/hard_level_offer_service.h"
#include "features/shop/purchased_products.h"
#include "features/shop/shop_popup_helper.h"
#include "framework/context/registration.h"
#include "kit/home/home_feature.h"
#include "kit/popup.h"
#include "telemetry/gui_ids.h"

namespace offers {
namespace {

class HardLevelOfferPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<HardLevelOfferPopup>& type) { type.From<kit::Popup>().FIELD(genericOfferView); }

 private:
  void OnOpened() override {
    genericOfferView->UpdateData(HardLevelOfferService::CurrentOffer());
    OnClick(genericOfferView->PriceButton(), [this] { OnPurchaseButtonClicked(); });
    CloseOn<shop::AddPurchasedProductsEndEvent>();
  }

  void OnPurchaseButtonClicked() {
    TrackPress(telemetry::GuiElement::BuyButton);
    const shop::TooltipAnchor anchor{&genericOfferView->PriceButton()->Place()};
    if (shop::ShopPopupHelper::ShowNoInternetTooltipIfNoInternetOrProductsNotUpdated(anchor)) return;
    HardLevelOfferService::Purchase();
  }

  // A refusal counts only when the close button was used; a close after a delivery marks the level
  // as offered and nothing more.
  void OnClosing(bool isCloseButtonClicked) override {
    if (isCloseButtonClicked) Services::HardLevelOffer().MarkAsDidNotPurchase();
    Services::HardLevelOffer().MarkAsOfferMade();
  }

  base::OptionalText TrackingDetails() const override { return {}; }

  engine::Ref<GenericOfferView> genericOfferView;
};
COMPONENT(HardLevelOfferPopup);

class HardLevelOfferFlow final : public virtual base::Object, public kit::HomeFeature {
  base::Routine BeforePlayPopup(Home) override {
    if (!Services::HardLevelOffer().ShouldOffer()) co_return;
    co_yield ui::WaitToBeClosed(ui::PopupManager::Instance().Open<HardLevelOfferPopup>("offers/hard_level_popup"));
  }
};

const framework::ServiceGroup services("offers/hard_level", [](framework::Registration& game) {
  // The service keeps a reference to these settings, so numbers merged from the catalog later
  // still reach ShouldOffer.
  game.Add<HardLevelOfferService>(game.Saved<HardLevelOfferData>(), Settings::HardLevelOfferSettings(),
                                  game.Get<content::IOstrelAddressableService>());
  game.Add<HardLevelOfferFlow>();
});

}  // namespace
}  // namespace offers
