/*
 * Gives free products by way of the purchase event, and shows what a purchase has granted.
 * ExecuteImmediate queues a flow, the flow opens a popup and waits until it is hidden, and that
 * popup opens the rewards popup and ends when it closes. The start and end events enclose this
 * time, so whatever follows the start event has to lead to End.
 */
#include "features/shop/purchased_products.h"

#include "contracts/economy/game_feature.h"
#include "contracts/economy/shop_events.h"
#include "engine/core/registry.h"
#include "features/shop/shop_tracking.h"
#include "framework/persistence/save_together.h"
#include "rewards/popup/rewards_popup.h"

namespace shop {
namespace {

using economy::GameFeature;
using economy::RewardBundle;
using engine::Ref;
using rewards::RewardsPopup;
using telemetry::GuiPlace;

Ref<RewardsPopup> OpenRewardsPopup(const RewardBundle& granted) {
  if (granted.Rewards.size() == 1) return RewardsPopup::OpenSingleReward(GameFeature::Shop, granted.Rewards.front());
  // Taken for several rewards, and also for none. Init tracks the showing itself, so the rewards
  // popup is told not to.
  return RewardsPopup::Open(GameFeature::Shop, granted, {.trackGuiShown = false});
}

}  // namespace

void GiveFreeProduct(const std::string& productId, RewardBundle::Items items, const economy::Mark& mark) {
  // Items and mark are saved as one. Saved apart, a kill between them could leave the gift given
  // but still free to take.
  framework::SaveTogether([&] {
    Services::EventBus().PublishToAll(economy::AddPurchasedProductsEvent{std::move(items), productId, productId});
    mark();
  });
}

void ShopPurchasedProductRewardsFlow::ExecuteImmediate(RewardBundle granted, rules::ItemTransactionContext context) {
  Services::GetService<framework::IActionQueue>().Execute(
      ui::PopupPriorities::PopupDisplay,
      std::make_shared<ShopPurchasedProductRewardsFlow>(std::move(granted), std::move(context)));
}

base::Task<> ShopPurchasedProductRewardsFlow::Execute(base::CancelToken token) {
  // The flow lasts until the popup is hidden, or until the token cancels the wait.
  co_await ShopPurchasedProductsPopup::Open(granted, context)->HideCompletion().WithCancellation(token);
}

COMPONENT(ShopPurchasedProductsPopup);

Ref<ShopPurchasedProductsPopup> ShopPurchasedProductsPopup::Open(const RewardBundle& granted,
                                                                 const rules::ItemTransactionContext& context) {
  framework::Log::Info("ShopPurchasedProductsPopup: Open");
  const auto popup =
      ui::PopupManager::Instance().Open<ShopPurchasedProductsPopup>(ui::PopupSettings::Default().WithNoOverlay());
  // Set before Init, because the tracking there already reads it through Details.
  popup->bundleId = context.FeatureDetails.value_or("");
  try {
    // Init publishes the start event before anything else, so a failure further on still needs the
    // end event. End publishes it and closes the popup, and the caller then gets the exception.
    popup->Init(granted);
  } catch (...) {
    // Whoever has made way for it comes back.
    popup->End();
    throw;
  }
  return popup;
}

void ShopPurchasedProductsPopup::Init(const RewardBundle& granted) {
  Services::EventBus().PublishToAll(AddPurchasedProductsStartEvent{});
  std::vector<std::string> names;
  for (const rules::InventoryItem& item : granted.Rewards) names.push_back(item.ToString());
  framework::Log::Info("ShopPurchasedProductsPopup: Init . Bundle " + base::Join(names, ", "));
  Own(OpenRewardsPopup(granted)->Closing.Subscribe([this] { End(); }));
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::PurchaseSuccessPopup, Details());
}

void ShopPurchasedProductsPopup::End() {
  // Reached from two sides: the closing of the rewards popup, and the catch in Open.
  Services::EventBus().PublishToAll(AddPurchasedProductsEndEvent{});
  Close();
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::PurchaseSuccessPopup,
                                 telemetry::GuiElement::CloseButton, Details());
}

std::string ShopPurchasedProductsPopup::Details() const {
  return ShopDetails().Add("bundle_pack", bundleId).ToString();
}

}  // namespace shop
