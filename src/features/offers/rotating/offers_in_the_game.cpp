// The families on the home screen: their buttons, and the popup that opens by itself.

#include <list>
#include <set>

#include "contracts/economy/shop_events.h"
#include "engine/core/loop.h"
#include "engine/core/registry.h"
#include "features/offers/auto_open.h"
#include "features/offers/offer_button.h"
#include "features/offers/rotating/offer_popups.h"
#include "features/offers/rotating/offer_services.h"
#include "features/shop/purchased_products.h"
#include "framework/context/registration.h"
#include "framework/logging.h"
#include "kit/home/home_feature.h"

namespace offers {
namespace {

using engine::Ref;
using framework::ConsoleLog;
using kit::HomePlace;

// Ties a service to its place on the home screen and to the way its popups behave. It is copied
// freely, since it points to the service without owning it.
struct Family {
  // Looks the offer up at the moment of opening, so one that has ended since the tap or the
  // reminder gives null and no popup.
  Ref<BaseOfferPopup> OpenPopupOf(int32_t offerId) const {
    const std::optional<OfferData> offer = service->FindActiveOffer(offerId);
    return offer ? BaseOfferPopup::Open(*offer, *service, popupSettings) : nullptr;
  }

  BaseOfferService* service = nullptr;
  HomePlace place{};
  ui::PopupSettings popupSettings{};
};

// It stands for whichever occurrence of its offer is on.
class GenericOfferButtonController final : public OfferButton {
 public:
  // Until this is called the button has a default Family without a service. The id is kept rather
  // than the offer, so that a later occurrence is found by the same button.
  void Init(const Family& newFamily, int32_t newOfferId) {
    family = newFamily;
    offerId = newOfferId;
    Refresh();
  }

 private:
  std::optional<Look> CurrentLook() const override {
    // The service is still null if the look is asked for before Init.
    const std::optional<OfferData> offer = family.service ? family.service->FindActiveOffer(offerId) : std::nullopt;
    if (!offer) return {};
    return Look{.timeLeft = family.service->GetRemainingTime(*offer),
                .hasNews = !family.service->IsInExclamationCooldown(*offer)};
  }

  void OpenPopup() override { family.OpenPopupOf(offerId); }

  Family family;
  int32_t offerId = 0;
};
COMPONENT(GenericOfferButtonController);

// Looks after one family: it adds a button for each active offer when a home screen is created or
// the offers change, and queues the reminder popup.
class GenericOfferController final : public kit::HomeFeature {
 public:
  explicit GenericOfferController(const Family& family)
      : HomeFeature(family.place),
        family(family),
        changes(family.service->OffersChanged.Subscribe([this] { AddButtons(); })) {}
  // The continuation in Remind captures this, so it must not run once the controller is gone.
  ~GenericOfferController() { life.Cancel(); }

  // One offer of the family a visit.
  void Remind() {
    const std::vector<OfferData> due = family.service->GetOffersToRemind();
    if (due.empty()) return;
    // The popup may have to wait for its turn, so the queue gets only the id, and the offer is
    // looked up again when the turn comes.
    const auto flow = EnqueueOfferDisplay([this, id = due.front().OfferId] { return family.OpenPopupOf(id); });
    // The offer counts as shown by itself only after the display has completed successfully. One
    // that was cancelled stays due.
    OnSuccess(flow->Completion(), life.Token(), [this, offer = due.front()] { family.service->SetAutoShow(offer); });
  }

 private:
  void OnHomeCreated(Home newHome) override {
    home = newHome;
    // A new home screen has none of the old widgets. Without this, offers seen on an earlier visit
    // would get no button.
    offersWithAButton.clear();
    AddButtons();
    LogButtons();
  }

  // A family that rests is nothing to warn of.
  void LogButtons() const {
    const std::string news = offersWithAButton.empty()
                                 ? "No generic offers available for controller: " + base::TextOf(family.place)
                                 : "Offers: " + std::to_string(offersWithAButton.size());
    ConsoleLog::Info("MetaUIController: InitGenericOfferButtons - " + news);
  }

  void AddButtons() {
    // The offers can also change while there is no home screen. OnHomeCreated then catches up.
    if (!home) return;
    for (const OfferData& offer : family.service->GetActiveOffers()) {
      // insert tells whether the id is new, so an offer that is active through several changes
      // gets one button. The id stays in the set even if AddButton fails, and the next try comes
      // with the next home screen.
      if (offersWithAButton.insert(offer.OfferId).second) engine::Guarded([&] { AddButton(offer); });
    }
  }

  void AddButton(const OfferData& offer) {
    const Ref<engine::SceneObject> widget = home->AddWidget(family.place, family.service->GetButtonTempletPath(offer));
    // A widget without this component could show no time and open no popup, so it is taken away
    // again below.
    if (const auto button = widget->Get<GenericOfferButtonController>()) return button->Init(family, offer.OfferId);
    ConsoleLog::Warning("InitGenericOfferButtons failed to find GenericOfferButtonController component");
    widget->Destroy();
  }

  Family family;
  Home home;
  std::set<int32_t> offersWithAButton;
  base::Subscription changes;
  base::CancelSource life;
};

// Owns the controllers of the families, has them remind at every arrival at home, and shows the
// free items of restored purchases.
class RotatingOffers final : public virtual base::Object {
 public:
  RotatingOffers(framework::IEventBus& bus, const std::vector<Family>& families) {
    for (const Family& family : families) controllers.emplace_back(family);
    subscriptions += OnEveryArrivalAtHome([this] { Remind(); });
    subscriptions += bus.Listen<&RotatingOffers::OnRestorePurchase>(this);
    subscriptions += bus.Listen<shop::AddPurchasedProductsEndEvent>([this] { ShowRestoredFreeItems(); });
  }

 private:
  void Remind() {
    for (GenericOfferController& controller : controllers) controller.Remind();
  }

  // Restored purchases are only gathered here. Their free items wait for
  // AddPurchasedProductsEndEvent, so that they come after the products.
  void OnRestorePurchase(const economy::RestorePurchaseEvent& event) {
    const economy::PurchaseResponse& response = event.PurchaseResponse;
    if (economy::IsSuccess(response.Status)) restoredProductIds.push_back(response.ProductId().value_or(""));
  }

  // No popup is there to have them claimed.
  void ShowRestoredFreeItems() {
    // The list is emptied before the loop, so an id that arrives while rewards are shown can't
    // disturb the iteration, and a second end event doesn't show the same ones again.
    for (const std::string& id : std::exchange(restoredProductIds, {})) {
      // Finds nothing for products of other offers or of the shop, and those are passed over.
      const auto offer = Services::GetService<Offer1PlusXService>().FindOfferByPersistedProductId(id);
      if (offer) Offer1PlusXPopup::ShowFreeRewards(*offer, /*hasTitle=*/true);
    }
  }

  // A list, because a controller subscribes with its own address and so must never move. A vector
  // would have to move its elements when it grows.
  std::list<GenericOfferController> controllers;
  std::vector<std::string> restoredProductIds;
  framework::CompositeDisposable subscriptions;
};

const framework::ServiceGroup services("offers", [](framework::Registration& game) {
  constexpr auto easyToLeave = ui::PopupSettings::Default().WithAutoCloseOnBackground();
  // The entries of a braced list are evaluated in order, so the services are added in the order
  // written here.
  const std::vector<Family> families{
      {&game.Add<GenericOfferService>(game.Saved<GenericOffersData>()), HomePlace::GenericOffer},
      {&game.Add<Offer1PlusXService>(game.Saved<Offer1PlusXData>()), HomePlace::Offer1PlusX, easyToLeave},
      {&game.Add<OfferBuyThemAllService>(game.Saved<OfferBuyThemAllData>()), HomePlace::OfferBuyThemAll, easyToLeave},
      {&game.Add<OfferBazaarService>(game.Saved<OfferBazaarData>()), HomePlace::OfferBazaar},
      {&game.Add<OfferSMLService>(game.Saved<OfferSMLData>()), HomePlace::OfferSML, easyToLeave},
  };
  game.Add<OfferFlows>();
  // Comes after the services it points to. The controllers copy their Family, so the local vector
  // may go when this function returns.
  game.Add<RotatingOffers>(game.bus, families);
});

}  // namespace
}  // namespace offers
