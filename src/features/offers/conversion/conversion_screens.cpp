/*
 * Shows the conversion offer through a button, a popup and a reminder on arrival at home. Each
 * asks ConversionOfferService whether the offer stands, and none keeps an answer of its own. The
 * button opens the popup directly, while the reminder queues it and records the automatic opening
 * once the display has succeeded.
 */
#include "contracts/economy/shop_service.h"
#include "engine/core/registry.h"
#include "features/offers/auto_open.h"
#include "features/offers/conversion/conversion_offer_service.h"
#include "features/offers/generic_offer_view.h"
#include "features/offers/offer_button.h"
#include "features/offers/timed_offer_popup.h"
#include "features/shop/purchased_products.h"
#include "features/shop/shop_tracking.h"
#include "framework/context/registration.h"
#include "kit/home/home_widget.h"

namespace offers {
namespace {

using engine::Ref;

class ConversionPopup final : public TimedOfferPopup {
 public:
  static void Describe(base::Describing<ConversionPopup>& type) {
    type.From<TimedOfferPopup>().FIELD(genericOfferView);
  }

  // Absent while nothing is offered.
  static Ref<ConversionPopup> Open(ui::PopupSettings settings = {}) {
    if (!Services::ConversionOfferService().ShouldOffer()) return {};
    const auto popup = ui::PopupManager::Instance().Open<ConversionPopup>("offers/conversion_popup", settings);
    // A copy, so the popup goes on showing and selling the same product whatever happens to the
    // catalog's entry. Present reads it, so it has to be set before that runs.
    popup->productToShow = *ConversionOfferService::Pack();
    return popup;
  }

 private:
  void Present() override {
    genericOfferView->UpdateData(&productToShow);
    OnBuy(genericOfferView->PriceButton(), [this] { Services::Shop().Purchase(productToShow.Id); });
    // Whatever they have bought, the player needs no offer for a first purchase now.
    Own(Services::EventBus().Listen<shop::AddPurchasedProductsEndEvent>([this] {
      Services::ConversionOfferService().SetPurchased();
      Close();
    }));
  }

  base::TimeSpan TimeLeft() const override { return Services::ConversionOfferService().GetRemainingTime(); }
  // Not a pure question: if the rest is over, ShouldOffer begins a new window.
  bool IsOnSale() const override { return Services::ConversionOfferService().ShouldOffer(); }
  base::OptionalText InfoTrackingDetails() const override { return shop::LevelDetails().ToString(); }
  base::OptionalText TrackingDetails() const override {
    return shop::LevelDetails().Add("bundle_pack", productToShow.Id).ToString();
  }

  Ref<GenericOfferView> genericOfferView;
  economy::Product productToShow;
};
COMPONENT(ConversionPopup);

class ConversionPackController final : public OfferButton {
  std::optional<Look> CurrentLook() const override {
    // Has to come before GetRemainingTime. When the rest is over this call begins the new window,
    // and without it the time left would still be negative.
    if (!Services::ConversionOfferService().ShouldOffer()) return {};
    return Look{.timeLeft = Services::ConversionOfferService().GetRemainingTime()};
  }

  void OpenPopup() override { ConversionPopup::Open(ui::PopupSettings::Default().WithAutoCloseOnBackground()); }
};
COMPONENT(ConversionPackController);

class ConversionReminder final : public virtual base::Object {
 public:
  explicit ConversionReminder(ConversionOfferService& service)
      : service(service), arrivals(OnEveryArrivalAtHome([this] { Remind(); })) {}
  // The completion callback holds this, so the token is cancelled before the reminder goes.
  ~ConversionReminder() override { life.Cancel(); }

 private:
  // The popup may wait in the queue, so Open asks ShouldOffer again when its turn comes and gives
  // an absent popup if the offer has ended. Without a success the moment of the last automatic
  // opening stays as it was, and the next arrival may try again.
  void Remind() {
    if (!service.CanAutoOpenOffer()) return;
    const auto flow = EnqueueOfferDisplay([] { return ConversionPopup::Open(); });
    OnSuccess(flow->Completion(), life.Token(), [this] { service.SetAutoShow(); });
  }

  ConversionOfferService& service;
  base::Subscription arrivals;
  base::CancelSource life;
};

const kit::HomeWidget button(kit::HomePlace::ConversionOffer, "offers/conversion_button");

const framework::ServiceGroup services("offers/conversion", [](framework::Registration& game) {
  // The inner Add comes first and hands its service to the reminder. The service keeps a reference
  // to the settings, so a later change to them, like the one in the play mode preset, takes
  // effect.
  game.Add<ConversionReminder>(game.Add<ConversionOfferService>(
      game.Saved<ConversionOfferUserData>(), Settings::ConversionOfferSettings(), game.Get<base::ITimeProvider>()));
});

}  // namespace
}  // namespace offers
