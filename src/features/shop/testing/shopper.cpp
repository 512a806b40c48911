/*
 * Carries scripted tests through the waits and taps of a purchase.
 */
#include "features/shop/testing/shopper.h"

#include "contracts/economy/store_status.h"
#include "engine/testing/finger.h"
#include "features/shop/purchased_products.h"
#include "ui/localization/localization.h"

namespace shop {

using app::ScriptedPlayer;

void WaitForTheStore() {
  ScriptedPlayer::Await("the store", [] {
    // The second condition asks for an update in this session, so a test that restarts the game
    // has to wait again.
    return Services::Shop().IsShopAvailable() && Services::GetService<economy::IStoreStatus>().UpdatedInThisSession();
  });
}

void CollectThePurchase() {
  ScriptedPlayer::WaitForPopup<ShopPurchasedProductsPopup>();
  ScriptedPlayer::WaitToSee(std::string(ui::Localization::Get("General.RewardsPopup.TapToCollect")));
  engine::Finger::Tap(engine::Vec2(20));
  // Returns only once the popup has gone, so that the next tap can't meet it.
  ScriptedPlayer::Await("the rewards to go", [] { return !ScriptedPlayer::SeesPopup<ShopPurchasedProductsPopup>(); });
}

void PayAndCollect() {
  ScriptedPlayer::Tap("Sheet/Buy");
  CollectThePurchase();
}

}  // namespace shop
