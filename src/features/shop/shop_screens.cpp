// What the floors below ask of the shop: its entrance, and the popups around any purchase.

#include "contracts/economy/reward_presenters.h"
#include "contracts/economy/shop_events.h"
#include "contracts/hud/destinations.h"
#include "features/shop/purchased_products.h"
#include "features/shop/screen/shop_popup.h"
#include "features/shop/shop_tracking.h"
#include "framework/context/registration.h"
#include "framework/disposables.h"
#include "framework/persistence/save_together.h"
#include "scenes/scene_manager.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"

namespace shop {
namespace {

using economy::StoreStatusCode;
using engine::Ref;
using telemetry::GuiPlace;
using ui::Localization;

struct ErrorTexts {
  std::string_view title = "Meta.Shop.StoreError.Title";
  std::string_view message = "Meta.Shop.StoreError";
};

ErrorTexts TextsOf(StoreStatusCode status) {
  switch (status) {
    case StoreStatusCode::StoreStatusCodeCancelled:
      return {"Meta.Shop.PurchaseCancelled", "Meta.Shop.NoMoneyRemoved"};
    case StoreStatusCode::StoreStatusCodePending:
      return {.message = "Meta.Shop.StoreStatusCodePending"};
    case StoreStatusCode::StoreStatusCodeRejected:
      return {.message = "Meta.Shop.StoreStatusCodeRejected"};
    case StoreStatusCode::StoreFailedToUpdateProducts:
      return {.message = "Meta.Shop.StoreUnavailable"};
    default:
      return {};
  }
}

base::JsonObjectBuilder ErrorDetails() {
  return ShopDetails(economy::MainLevelOrdinal()).Add("bundle_pack", "");
}

bool IsShown(const Ref<ui::OstrelPopupController>& popup) {
  return popup && !popup->IsClosingInProgress();
}

void Close(const Ref<ui::OstrelPopupController>& popup) {
  if (popup) popup->Close();
}

class ShopScreens final : public hud::IShopEntrance,
                          public economy::IShopErrorPresenter,
                          public economy::IPurchasePresenter {
 public:
  explicit ShopScreens(framework::IEventBus& bus) {
    subscriptions += bus.Listen<economy::StartedLoadingEvent>([this] { ShowWaitingPopup(); });
    subscriptions += bus.Listen<&ShopScreens::OnEndedLoading>(this);
    subscriptions += bus.Listen<&ShopScreens::OnRewardPurchasedProducts>(this);
  }

  base::Routine OpenShopIfAvailable(Ref<engine::Transform> button, bool showFreeGift) override {
    ShopPopup::CheckShopAvailabilityAndOpenPopup({button}, showFreeGift);
    co_return;
  }

  void ShowShopErrorPopup(StoreStatusCode status) override {
    if (IsShown(errorPopup)) return;
    const auto [title, message] = TextsOf(status);
    const auto popup = ui::PopupManager::Instance().Open<ui::GenericButtonPopup>("shop/store_message");
    popup->SetData(
        Localization::Get(title).Value, Localization::Get(message).Value, Localization::Get("General.Menu.Close").Value,
        [this] { OnErrorButtonClicked(); }, false);
    errorPopup = popup;
    telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::PurchaseErrorPopup,
                             ErrorDetails().Add("error_reason", base::TextOf(status)).ToString());
  }

  bool ShowPurchase(const economy::RewardBundle& granted, const rules::ItemTransactionContext& context) override {
    using enum scenes::OstrelScene;
    const scenes::OstrelScene scene = scenes::OSceneManager::GetCurrentScene();
    if (scene != Meta && scene != DiceRoll && scene != VuDaZuzuro && scene != DeredIrUravedi) return false;
    ShopPurchasedProductRewardsFlow::ExecuteImmediate(granted, context);
    return true;
  }

 private:
  void ShowWaitingPopup() {
    if (!IsShown(waitingPopup)) waitingPopup = ui::ShowGenericLoadingPopup(false);
  }

  // After the time-out the player may go on waiting, or close it.
  void OnEndedLoading(const economy::EndedLoadingEvent& event) {
    Close(waitingPopup);
    if (event.State == StoreStatusCode::StoreStatusCodeSuccess) Close(timeoutPopup);
    if (event.State == StoreStatusCode::StoreStatusCodePending && !IsShown(timeoutPopup)) {
      timeoutPopup = ui::ShowGenericLoadingPopup(true);
    }
  }

  void OnErrorButtonClicked() {
    if (!IsShown(errorPopup)) return;
    errorPopup->Close();
    telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::PurchaseErrorPopup,
                                   telemetry::GuiElement::CloseButton, ErrorDetails().ToString());
  }

  void OnRewardPurchasedProducts(const RewardPurchasedProductsEvent& event) {
    if (event.Items.empty()) return;
    const auto granted = economy::Grant({.Rewards = event.Items}, event.Context, economy::noMark);
    framework::AfterSaving([this, granted, context = event.Context] { ShowPurchase(granted, context); });
  }

  Ref<ui::OstrelPopupController> errorPopup;
  Ref<ui::OstrelPopupController> waitingPopup;
  Ref<ui::OstrelPopupController> timeoutPopup;
  framework::CompositeDisposable subscriptions;
};

const framework::ServiceGroup services("shop", [](framework::Registration& game) {
  auto& screens = game.Add<hud::IShopEntrance, ShopScreens>(game.bus);
  game.context.RegisterService<economy::IShopErrorPresenter>(screens);
  game.context.RegisterService<economy::IPurchasePresenter>(screens);
});

}  // namespace
}  // namespace shop
