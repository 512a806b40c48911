/*
 * Draws the model's products as a row of cards and turns a tap on the current one into a purchase.
 * The popup keeps no progress of its own: each refresh derives the state of the cards from the
 * model's index. A tap redraws nothing by itself. The popup hides when rewards start to show, and
 * when they end it either refreshes or closes. The home button looks up the current model each
 * time it is asked for its look.
 */
#include "features/offers/cascading/cascading_offer_popup.h"

#include "contracts/economy/item_kinds.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/offers/cascading/cascading_offer.h"
#include "features/offers/offer_button.h"
#include "features/offers/products.h"
#include "features/shop/product_views.h"
#include "features/shop/purchased_products.h"
#include "features/shop/shop_popup_helper.h"
#include "features/shop/shop_tracking.h"
#include "kit/home/home_widget.h"
#include "ui/controls/state_root.h"
#include "ui/localization/localization.h"

namespace offers {

using economy::Product;
using engine::Ref;
using telemetry::GuiElement;

// The names matter as well as the values: SetState hands the name to the card's StateRoot, so a
// renamed value needs a renamed state there.
ENUM(OfferContainerState, Locked = 0, Current = 1, Purchased = 2);

// One step's card. Its StateRoot has a state for each OfferContainerState.
class OfferContainerView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<OfferContainerView>& type) {
    type.FIELD(coinRewardContainer).FIELD(coinRewardAmount).FIELD(otherRewards);
    type.FIELD(activeButton).FIELD(activeButtonText).FIELD(lockedButtonText).FIELD(buttonVFX);
    type.FIELD(freeBackground).FIELD(freeRibbon).FIELD(paidBackground);
  }

  // With a progress of 2, cards 0 and 1 are Purchased, card 2 is Current and the later ones are
  // Locked. Once all steps are taken, the progress is past the last product and no card is
  // Current.
  static OfferContainerState GetStateForProgress(int32_t progress, int32_t containerIndex) {
    if (progress == containerIndex) return OfferContainerState::Current;
    return progress < containerIndex ? OfferContainerState::Locked : OfferContainerState::Purchased;
  }

  void Init(const Product& product, int32_t maxOtherRewards) {
    // Kept for SetState, which reads it for the effect on the button. Init therefore has to come
    // before SetState, as it does in Refresh.
    isFree = product.IsFree();
    const std::string price =
        isFree ? std::string(ui::Localization::Get("Gameplay.Free")) : shop::ShopPopupHelper::PriceText(&product);
    activeButtonText->SetText(price);
    lockedButtonText->SetText(price);
    freeBackground->SetActive(isFree);
    freeRibbon->SetActive(isFree);
    paidBackground->SetActive(!isFree);
    ShowRewards(economy::ToInventoryItems(ContentsOf(product)), maxOtherRewards);
  }

  void SetState(OfferContainerState state) {
    Get<ui::StateRoot>()->SetState(base::TextOf(state));
    buttonVFX->SetActive(isFree && state == OfferContainerState::Current);
  }

  Ref<engine::Button> ActiveButton() const { return activeButton; }

 private:
  // Without coins there is room for another row.
  void ShowRewards(std::vector<rules::InventoryItem> items, int32_t maxOtherRewards) {
    constexpr int32_t itemsInARow = 3;
    // Looks at the first item alone. Coins get their own place just when they lead the contents;
    // further back they are an entry like the others.
    const bool hasCoins = !items.empty() && economy::IsCoinItemType(items.front().Type);
    coinRewardContainer->SetActive(hasCoins);
    if (hasCoins) {
      coinRewardAmount->SetText(ui::Format(shop::AsShown(items.front())));
      // The coins are shown already and would otherwise appear a second time in the list.
      items.erase(items.begin());
    }
    // With a limit of 3 there is room for 3 items next to coins and for 6 without them. The lower
    // bound of 0 keeps a negative limit from moving the cut below to before the list's beginning.
    const int32_t room = std::max(hasCoins ? maxOtherRewards : maxOtherRewards + itemsInARow, 0);
    if (std::ssize(items) > room) items.erase(items.begin() + room, items.end());
    // Comes after the cut, so an item without an amount has used up its room, and no later item
    // moves up for it.
    std::erase_if(items, [](const rules::InventoryItem& item) { return item.Amount <= 0; });
    otherRewards->SetDataSource(items);
  }

  Ref<engine::SceneObject> coinRewardContainer;
  Ref<engine::Label> coinRewardAmount;
  Ref<ui::ListView> otherRewards;
  Ref<engine::Button> activeButton;
  Ref<engine::Label> activeButtonText;
  Ref<engine::Label> lockedButtonText;
  Ref<engine::SceneObject> buttonVFX;
  Ref<engine::SceneObject> freeBackground;
  Ref<engine::SceneObject> freeRibbon;
  Ref<engine::SceneObject> paidBackground;
  bool isFree = false;
};
COMPONENT(OfferContainerView);

DESCRIBE(CascadingOfferPopup) {
  type.From<TimedOfferPopup>().FIELD(offerContainers).FIELD(uiCanvas);
  type.FIELD(maxOtherRewardsSmall).FIELD(maxOtherRewardsLast);
}
COMPONENT(CascadingOfferPopup);

Ref<CascadingOfferPopup> CascadingOfferPopup::Open() {
  const std::shared_ptr<CascadingOfferModel> model = CascadingOfferModel::Current();
  if (!model) {
    framework::Log::Warning("[CascadingOffer] No Cascading Offer Model found!");
    return {};
  }
  const auto popup = ui::PopupManager::Instance().Open<CascadingOfferPopup>(model->Config().OfferPopup());
  // Present, TimeLeft and IsOnSale read the model through this pointer, so it has to be set before
  // they are called. The popup shares the ownership: the model stays readable after the live-ops
  // service has let go of it, and IsOnSale is false once it is destroyed.
  popup->offerModel = model;
  return popup;
}

void CascadingOfferPopup::Present() {
  Refresh();
  // The clicks are bound once and by index, while Refresh can run many times and changes just the
  // looks. A handler must therefore check at the tap whether its card is the current one.
  for (int32_t index = 0; index < std::ssize(offerContainers); ++index) {
    OnClick(offerContainers[index]->ActiveButton(), [this, index] { OnStepClicked(index); });
  }
  // Neither handler looks at the product, so the rewards of a purchase made elsewhere hide and
  // refresh the popup too.
  Own(Services::EventBus().Listen<shop::AddPurchasedProductsStartEvent>([this] { OnAddPurchasedProductsStart(); }));
  Own(Services::EventBus().Listen<shop::AddPurchasedProductsEndEvent>([this] { OnAddPurchasedProductsEnd(); }));
}

void CascadingOfferPopup::Refresh() {
  const std::vector<Product>& products = offerModel->Products();
  for (int32_t index = 0; index < std::ssize(offerContainers); ++index) {
    OfferContainerView& card = *offerContainers[index];
    // A layout may have more cards than there are products. The spare ones are switched off and
    // skipped, or products[index] would read past the end.
    card.Owner().SetActive(index < std::ssize(products));
    if (index >= std::ssize(products)) continue;
    // The larger limit goes to the last card of the layout, not to the card of the last product.
    // The two differ when cards are spare.
    card.Init(products[index], index + 1 == std::ssize(offerContainers) ? maxOtherRewardsLast : maxOtherRewardsSmall);
    card.SetState(OfferContainerView::GetStateForProgress(offerModel->Index(), index));
  }
}

// A card that has just been taken can be tapped until its rewards come up.
void CascadingOfferPopup::OnStepClicked(int32_t index) {
  if (index != offerModel->Index()) return;
  // The check above lets through just the current card, and a card without a product is switched
  // off, so there is a step to read.
  const bool isFree = offerModel->CurrentStep()->IsFree();
  // A free step never reaches MayBuyAt, and a refused purchase isn't tracked as a press.
  if (!isFree && !MayBuyAt(*offerContainers[index]->ActiveButton())) return;
  TrackPress(isFree ? GuiElement::ClaimButton : GuiElement::BuyButton);
  offerModel->Purchase();
}

void CascadingOfferPopup::OnAddPurchasedProductsStart() {
  // Hides the canvas alone. The popup stays open and keeps listening, as the end event has to
  // bring it back or close it.
  uiCanvas->SetActive(false);
  const auto details = base::JsonObjectBuilder().Add("feature", "CascadingOffer").Add("step", offerModel->Index() + 1);
  telemetry::TrackGuiShown(Services::Tracking(), telemetry::GuiPlace::RewardsPopup, details.ToString());
}

void CascadingOfferPopup::OnAddPurchasedProductsEnd() {
  // The last step completes the model, and the time can also run out while the rewards are shown.
  // In both cases there is nothing to come back to.
  if (!IsOnSale()) return Close();
  ForgetPurchase();
  uiCanvas->SetActive(true);
  // The index may have moved since the popup was hidden, so the states are derived again: the
  // taken card turns Purchased and the next one Current.
  Refresh();
}

base::TimeSpan CascadingOfferPopup::TimeLeft() const {
  return offerModel->Countdown();
}

bool CascadingOfferPopup::IsOnSale() const {
  return offerModel->IsOnSale();
}

base::OptionalText CascadingOfferPopup::TrackingDetails() const {
  return shop::LevelDetails().ToString();
}

namespace {

class CascadingOfferWidget final : public OfferButton {
  std::optional<Look> CurrentLook() const override {
    const std::shared_ptr<CascadingOfferModel> model = CascadingOfferModel::Current();
    if (!model) return {};
    // CurrentStep is null when no step is left, so it is tested before IsFree. A free step counts
    // as news because it can be claimed at once.
    return Look{.timeLeft = model->Countdown(), .hasNews = model->CurrentStep() && model->CurrentStep()->IsFree()};
  }

  void OpenPopup() override { CascadingOfferPopup::Open(); }
};
COMPONENT(CascadingOfferWidget);

const kit::HomeWidget button(kit::HomePlace::CascadingOffer, "offers/cascading_button");

}  // namespace
}  // namespace offers
