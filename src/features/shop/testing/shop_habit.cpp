#include "app/testing/habit.h"
#include "app/testing/regular_player.h"
#include "features/shop/testing/shopper.h"

namespace shop {
namespace {

// They live on what the game pays, so they buy nothing.
void SpinTheWheel(app::RegularPlayer& player) {
  if (!Services::Shop().CanGetFreeItem() || !Services::Shop().IsShopAvailable()) return;
  if (!player.CanTap("ShopButton") || !player.FeelsLike("spins the shop's wheel", 2)) return;
  player.Tap("ShopButton");
  player.Tap("ClaimButton");
  CollectThePurchase();
  player.Tap("ShopPopup/CloseButton");
}

const app::Habit habit("shop", {.atHome = SpinTheWheel});

}  // namespace
}  // namespace shop
