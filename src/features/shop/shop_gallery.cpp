#include "app/testing/scripted_player.h"
#include "contracts/economy/shop_events.h"
#include "engine/testing/gallery.h"
#include "features/shop/testing/shopper.h"
#include "features/shop/tokens/tokens_upsell_popup.h"

namespace shop {
namespace {

GALLERY(Shopper, shop) {
  EnterTheShop(12);
}

GALLERY(Shopper, shop_expanded) {
  EnterTheShop(50);
  Tap("SeeMoreButton");
}

GALLERY(Shopper, shop_expanded_boosters) {
  EnterTheShop(50);
  Tap("SeeMoreButton");
  Tap("BoostersTab");
  Run(1);
}

GALLERY(Shopper, shop_expanded_coins) {
  EnterTheShop(50);
  Services::EventBus().Publish(economy::ShopFreeItemClaimedEvent{});
  Tap("SeeMoreButton");
  Tap("CoinsTab");
  Run(1);
}

GALLERY(Shopper, shop_special_offer) {
  EnterTheShop(5, saleDay);
}

GALLERY(Shopper, shop_special_offer_expanded) {
  EnterTheShop(50, saleDay);
  Tap("SeeMoreButton");
}

GALLERY(Shopper, shop_wheel_claimed) {
  EnterTheShop(50);
  Services::EventBus().Publish(economy::ShopFreeItemClaimedEvent{});
  Run(1);
}

GALLERY(Shopper, shop_sheet) {
  EnterTheShop(12);
  Tap("PQXBundlePack2/PriceButton");
  Run(1);
}

GALLERY(Shopper, shop_terms) {
  ArriveAtHome(12);
  // Few countries have them.
  setenv("LC_ALL", "en_US", 1);
  RestartInPlace();
  WaitForTheStore();
  Tap("ShopButton");
  Tap("SmallPrint/Terms");
  Run(1);
}

GALLERY(Shopper, shop_purchase) {
  EnterTheShop(12);
  Tap("PQXBundlePack2/PriceButton");
  Tap("Sheet/Buy");
  Run(3);
}

GALLERY(Shopper, shop_cancelled) {
  EnterTheShop(12);
  Tap("PQXBundlePack2/PriceButton");
  Tap("Sheet/Cancel");
  Run(1);
}

// Only who has bought coins is told which of them are free.
GALLERY(Shopper, coins_balance) {
  EnterTheShop(12);
  Tap("PQXHCPack1/PriceButton");
  PayAndCollect();
  RestartInPlace();
  Tap("Balance/Icon");
  Run(1);
}

GALLERY(Shopper, shop_lesson) {
  StartAtHome(8, {.features = {"shop"}, .lessons = {"ShopPopupFirstTimeFreeGiftTutorial"}, .date = plainDay});
  WaitForTheStore();
  RestartInPlace();
  FollowAHint();
  Run(1);
}

GALLERY(Shopper, shop_tokens_upsell) {
  ArriveAtHome(60);
  TokensUpsellPopup::Open(TokensUpsellType::Spoons,
                          Services::Shop().GetProducts(economy::CatalogGroupId::PQXStoreTokensUpsell)->front());
}

}  // namespace
}  // namespace shop
