/*
 * Opens the offer popups, fills them from the service and passes taps back to it. Open chooses the
 * template by the service's path and gives the popup its offer and service, on which Present and
 * the later callbacks rely. A purchase leaves through the service, and its progress comes back as
 * events on the bus: GenericOfferPopup and MultiOfferPopup close when delivery starts, while
 * Offer1PlusXPopup waits for its end and then has the free items claimed. Those come from the
 * service's record, which is emptied as they are shown.
 */
#include "features/offers/rotating/offer_popups.h"

#include "contracts/economy/game_feature.h"
#include "contracts/economy/shop_events.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/offers/generic_offer_view.h"
#include "features/offers/rotating/offer_services.h"
#include "features/shop/product_views.h"
#include "features/shop/purchased_products.h"
#include "features/shop/shop_tracking.h"
#include "kit/views/reward_views.h"
#include "rewards/popup/rewards_popup.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace offers {
namespace {

using engine::Ref;
using framework::Log;

std::string TitleFor(size_t freeItemCount) {
  return ui::Localization::Get("Meta.OfferPlus.Title").WithParameter("0", std::to_string(freeItemCount));
}

}  // namespace

DESCRIBE(BaseOfferPopup) {
  type.From<TimedOfferPopup>().FIELD(genericOfferView);
}

Ref<BaseOfferPopup> BaseOfferPopup::Open(const OfferData& offer, BaseOfferService& service,
                                         ui::PopupSettings settings) {
  const std::string path = service.GetPopupTempletPath(offer);
  if (path.empty()) {
    Log::Error("BaseOfferPopup: Templet path is empty.");
    return {};
  }
  const auto popup = ui::PopupManager::Instance().Open<BaseOfferPopup>(path, settings);
  // The offer is copied but the service is only pointed to, so it must outlive the popup. Offer()
  // has nothing to return until the copy is set.
  popup->offerData = offer;
  popup->offerService = &service;
  return popup;
}

void BaseOfferPopup::Present() {
  ShowInfoButton(Offer().InfoButtonEnabled);
  genericOfferView->UpdateData(offerService->GetProduct(Offer()), CustomTitle());
  OnBuy(genericOfferView->PriceButton(), [this] { offerService->Purchase(Offer()); });
  offerService->SetOfferViewed(Offer());
}

base::TimeSpan BaseOfferPopup::TimeLeft() const {
  return offerService->GetRemainingTime(Offer());
}

bool BaseOfferPopup::IsOnSale() const {
  return offerService->IsValidOffer(Offer());
}

base::OptionalText BaseOfferPopup::TrackingDetails() const {
  return shop::LevelDetails()
      .Add("bundle_pack", Offer().ProductId)
      .Add("offerId", std::to_string(Offer().OfferId))
      .Add("activityId", std::to_string(Offer().ActivityId))
      .Add("timeleft", base::TextOf(TimeLeft()))
      .ToString();
}

COMPONENT(GenericOfferPopup);

void GenericOfferPopup::Present() {
  BaseOfferPopup::Present();
  CloseOn<shop::AddPurchasedProductsStartEvent>();
}

DESCRIBE(MultiOfferPopup) {
  type.From<BaseOfferPopup>().FIELD(offerViews);
}
COMPONENT(MultiOfferPopup);

void MultiOfferPopup::Present() {
  // Cast first: with a service of another family this throws before anything is filled or marked
  // as viewed.
  auto& service = ServiceAs<MultiOfferService>();
  BaseOfferPopup::Present();
  const std::vector<economy::Product> packs = service.GetProductFromPacks();
  for (int32_t index = 0; index < std::ssize(offerViews); ++index) {
    GenericOfferView& view = *offerViews[index];
    // The template fixes the number of cards. With 4 cards and 3 packs the last card is hidden,
    // and a pack beyond the last card isn't shown.
    view.Owner().SetActive(index < std::ssize(packs));
    if (index >= std::ssize(packs)) continue;
    view.UpdateData(&packs[index]);
    if (service.IsProductIndexPurchased(Offer(), index)) view.Get<ui::StateRoot>()->SetState("Sold");
    // The handler keeps its own copy of the pack, since the list ends with this method.
    OnBuy(view.PriceButton(), [this, &service, pack = packs[index]] { service.Purchase(pack, Offer()); });
  }
  CloseOn<shop::AddPurchasedProductsStartEvent>();
}

// One free item on its plate. State: `Purchased`.
class OfferFreeItemView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<OfferFreeItemView>& type) { type.FIELD(icon).FIELD(amount); }

  void Init(const economy::CatalogItem& item, const base::Handler<>& onClick) {
    const rules::InventoryItem shown = shop::AsShown(item.ToInventoryItem());
    shop::ShowIcon(*icon, shown.Type);
    amount->SetText(kit::AmountText(shown));
    OnClick(Get<engine::Button>(), onClick);
  }

  void SetPurchased() { Get<ui::StateRoot>()->SetState("Purchased"); }

 private:
  Ref<engine::Image> icon;
  Ref<engine::Label> amount;
};
COMPONENT(OfferFreeItemView);

DESCRIBE(Offer1PlusXPopup) {
  type.From<BaseOfferPopup>().FIELD(claimButton).FIELD(freeItem).FIELD(freeItems).FIELD(tooltipHint);
}
COMPONENT(Offer1PlusXPopup);

void Offer1PlusXPopup::Present() {
  BaseOfferPopup::Present();
  InstantiateFreeItems();
  OnClick(claimButton, [this] { Claim(); });
  Own(Services::EventBus().Listen<economy::AddPurchasedProductsEvent>(
      [this](const economy::AddPurchasedProductsEvent& event) {
        // Once set it stays set, so a later event for another product can't undo it. The end event
        // is handled without a product, which is why the match is remembered here.
        isDelivered |= event.ProductId == Offer().ProductId;
      }));
  Own(Services::EventBus().Listen<shop::AddPurchasedProductsEndEvent>([this] { OnAddPurchasedProductsEnd(); }));
  CloseOn<Offer1PlusXFreeRewardsShownEvent>();
}

std::optional<std::string> Offer1PlusXPopup::CustomTitle() const {
  // Counts the items and not the products, so a free product that holds two items adds 2 to the
  // number in the title.
  return TitleFor(ServiceAs<Offer1PlusXService>().GetFreeItems(Offer()).size());
}

void Offer1PlusXPopup::InstantiateFreeItems() {
  for (const economy::CatalogItem& item : ServiceAs<Offer1PlusXService>().GetFreeItems(Offer())) {
    const Ref<OfferFreeItemView> view = engine::Instantiate(freeItem, freeItems);
    view->Init(item, [this] { OnFreeItemButtonClicked(); });
    freeItemsViews.push_back(view);
  }
}

void Offer1PlusXPopup::OnFreeItemButtonClicked() {
  TrackPress(telemetry::GuiElement::FreeItemButton);
  // Before the delivery a tap only shows the hint. After it, a tap on one item claims them all, as
  // the claim button does.
  if (isPurchased) {
    Claim();
  } else {
    ShowUntilTheNextTap(tooltipHint);
  }
}

// The rewards that have gone may be those of another, restored purchase.
void Offer1PlusXPopup::OnAddPurchasedProductsEnd() {
  if (!isDelivered) return;
  isPurchased = true;
  Get<ui::StateRoot>()->SetState("Purchased");
  for (const Ref<OfferFreeItemView>& view : freeItemsViews) view->SetPurchased();
}

void Offer1PlusXPopup::Claim() {
  ShowFreeRewards(Offer(), /*hasTitle=*/false);
  // The event at the end of ShowFreeRewards closes the popup too, but it isn't published when no
  // items are left, so the popup is closed here in either case.
  Close();
}

// Taking the items empties the slot, so a second call finds nothing, warns and opens no popup. It
// also returns before Offer1PlusXFreeRewardsShownEvent, which is published only after rewards were
// opened.
void Offer1PlusXPopup::ShowFreeRewards(const OfferData& offer, bool hasTitle) {
  economy::RewardBundle bundle;
  for (const auto& item : Services::GetService<Offer1PlusXService>().TakePersistedFreeItems(offer)) {
    bundle.Rewards.push_back(shop::AsShown(item.ToInventoryItem()));
  }
  if (bundle.Rewards.empty()) return Log::Warning("Offer1PlusXPopup: No free items to claim.");

  rewards::RewardsPopupOptions options;
  if (hasTitle) options.customLocalizedTitle = TitleFor(bundle.Rewards.size());
  if (bundle.Rewards.size() == 1) {
    rewards::RewardsPopup::OpenSingleReward(economy::GameFeature::Offer1PlusX, bundle.Rewards.front(), options);
  } else {
    rewards::RewardsPopup::Open(economy::GameFeature::Offer1PlusX, bundle, options);
  }
  Services::EventBus().Publish(Offer1PlusXFreeRewardsShownEvent{});
}

}  // namespace offers
