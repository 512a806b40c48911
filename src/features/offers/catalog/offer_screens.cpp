// The popup of a running offer, and its button on the home screen.

#include <fmt/core.h>

#include <map>

#include "contracts/economy/shop_service.h"
#include "engine/core/registry.h"
#include "features/offers/catalog/generic_offer.h"
#include "features/offers/catalog/offer_service.h"
#include "features/offers/generic_offer_view.h"
#include "features/offers/periods.h"
#include "features/offers/products.h"
#include "features/offers/timed_offer_popup.h"
#include "features/shop/purchased_products.h"
#include "features/shop/shop_tracking.h"
#include "framework/context/registration.h"
#include "framework/disposables.h"
#include "framework/logging.h"
#include "kit/home/home_feature.h"
#include "kit/home_button.h"

namespace offers::catalog {
namespace {

using engine::Ref;
using framework::ConsoleLog;
using Offer = std::shared_ptr<OfferModel>;

// Binds the shared timed popup to one OfferModel. Whether it is on sale, the time left and the
// tracking ids are all asked of that model at each call, so the popup keeps no copy that could
// fall behind.
class CatalogOfferPopup final : public TimedOfferPopup, public ui::IPopupController {
 public:
  static void Describe(base::Describing<CatalogOfferPopup>& type) {
    type.From<TimedOfferPopup>().FIELD(genericOfferView);
  }

  // Has to run before the other methods, which use offer without a test. The cast is to a
  // reference, so a model of another type throws std::bad_cast here instead of leaving offer null.
  void Initialize(std::shared_ptr<ui::PopupModel> model) override {
    offer = dynamic_cast<OfferPopupModel&>(*model).Offer;
  }

 private:
  const GenericOfferBalance& Balance() const {
    return dynamic_cast<const GenericOfferBalance&>(*offer->Config().balance);
  }

  // FindProduct may come back with null, which UpdateData accepts by hiding the price button. The
  // purchase handler reads the product id when the button is pressed, not when the popup is
  // presented.
  void Present() override {
    genericOfferView->UpdateData(FindProduct(Balance().groupID, Balance().productID));
    OnBuy(genericOfferView->PriceButton(), [this] { Services::Shop().Purchase(Balance().productID); });
    CloseOn<shop::AddPurchasedProductsStartEvent>();
  }

  base::TimeSpan TimeLeft() const override { return offer->Countdown(); }
  bool IsOnSale() const override { return offer->IsOnSale(); }

  base::OptionalText TrackingDetails() const override {
    return shop::LevelDetails()
        .Add("bundle_pack", Balance().productID)
        .Add("offerId", offer->Type())
        .Add("activityId", offer->ID())
        .Add("timeleft", base::TextOf(offer->Countdown()))
        .ToString();
  }

  Ref<GenericOfferView> genericOfferView;
  Offer offer;
};
COMPONENT(CatalogOfferPopup);

class GenericOfferWidget final : public kit::HomeButton {
 public:
  void Initialize(Offer newOffer) {
    offer = std::move(newOffer);
    Refresh();
  }

 private:
  // An offer that isn't on sale gives no look. A countdown of zero or less leaves timeLeft unset,
  // so no negative time gets through. Only GenericOfferSettings can set hasNews: with a cooldown
  // of one hour, a popup that came up or went 20 minutes ago is no news, one from two hours ago
  // is.
  std::optional<Look> CurrentLook() const override {
    if (!offer || !offer->IsOnSale()) return {};
    Look look;
    if (offer->Countdown() > base::TimeSpan::Zero()) look.timeLeft = offer->Countdown();
    if (const auto settings = std::dynamic_pointer_cast<GenericOfferSettings>(offer->Config().settings)) {
      look.hasNews = !IsShorterThan(TimeSince(offer->Record().DisplayedTimestamp()), settings->highlightCooldown);
    }
    return look;
  }

  void OnPressed() override { offer->Display(); }

  Offer offer;
};
COMPONENT(GenericOfferWidget);

// Keeps one widget on the home screen for each offer that runs.
class OfferWidgets final : public virtual base::Object, public kit::HomeFeature {
 public:
  explicit OfferWidgets(framework::IEventBus& bus) : HomeFeature(kit::HomePlace::CalendarOffer) {
    // Completed and destroyed may both come for one offer. Reject takes the entry out of the map,
    // so the second call finds nothing and does no harm.
    subscriptions += bus.Listen<OfferTriggeredEvent>([this](const OfferTriggeredEvent& event) { Inject(event.Model); });
    subscriptions += bus.Listen<OfferCompletedEvent>([this](const OfferCompletedEvent& event) { Reject(event.Model); });
    subscriptions += bus.Listen<OfferDestroyedEvent>([this](const OfferDestroyedEvent& event) { Reject(event.Model); });
  }

 private:
  void OnHomeCreated(Home newHome) override {
    home = newHome;
    // The map has to be emptied before the loop, or Inject would take the offers for already shown
    // and skip them on the new home. The loop also picks up offers that were triggered while there
    // was no home.
    widgets.clear();
    for (const Offer& offer : Services::Offers().RunningOffers()) Inject(offer);
  }

  void Inject(const Offer& offer) {
    const std::string templet = offer->GetWidget();
    if (!home || offer->IsCompleted() || base::IsBlank(templet) || widgets.contains(offer.get())) return;
    // Exceptions end here, so that one broken template doesn't keep the loop in OnHomeCreated from
    // adding the other offers.
    try {
      AddWidget(offer, templet);
    } catch (const std::exception&) {
      ConsoleLog::Warning(fmt::format("[Offers] {} - Widget instantiation exception on {}", offer->ID(), templet));
      ConsoleLog::Exception(std::current_exception());
    }
  }

  void AddWidget(const Offer& offer, const std::string& templet) {
    const Ref<engine::SceneObject> widget = home->AddWidget(Where(), templet);
    const auto button = widget->Get<GenericOfferWidget>();
    if (!button) {
      ConsoleLog::Warning(
          fmt::format("[Offers] {} - Unable to find OfferWidget component on {}", offer->ID(), templet));
      return widget->Destroy();
    }
    // Entered before Initialize: if that throws, the widget is still known, and Reject can destroy
    // it later.
    widgets[offer.get()] = widget;
    button->Initialize(offer);
  }

  void Reject(const Offer& offer) {
    const auto entry = widgets.extract(offer.get());
    // extract gives an empty node for an offer without a widget, and the Ref inside is tested too
    // before it is used.
    if (entry && entry.mapped()) entry.mapped()->Destroy();
  }

  Home home;
  std::map<const OfferModel*, Ref<engine::SceneObject>> widgets;
  framework::CompositeDisposable subscriptions;
};

// OfferWidgets gets only the bus, and reaches the OfferService through Services::Offers() when a
// home is created.
const framework::ServiceGroup services("offers/catalog", [](framework::Registration& game) {
  game.Add<OfferService>(game.Saved<OfferData>());
  game.Add<OfferWidgets>(game.bus);
});

}  // namespace
}  // namespace offers::catalog
