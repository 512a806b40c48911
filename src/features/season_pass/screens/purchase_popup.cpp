/*
 * Offers the season pass at the shop's current price, with pictures of the season's card back
 * where the template has room for them. Opening looks up the product and keeps its id, and
 * pressing the price button buys by that id. The popup closes when the purchase helper returns
 * true, or when the season's week is over.
 */
#include "features/season_pass/screens/purchase_popup.h"

#include "contracts/economy/shop_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/card_backs/card_back_view.h"
#include "features/season_pass/screens/explaining_popups.h"
#include "features/season_pass/screens/open_popup.h"
#include "features/season_pass/season_pass_service.h"
#include "features/shop/shop_popup_helper.h"

namespace season_pass {

using engine::Ref;

DESCRIBE(SeasonPassPurchasePremiumPassPopup) {
  type.From<Popup>().FIELD(priceButton).FIELD(priceButtonText).FIELD(seeAllButton);
  type.FIELD(cardBackPartImageReward).FIELD(cardBackImageReward);
}
COMPONENT(SeasonPassPurchasePremiumPassPopup);

Ref<SeasonPassPurchasePremiumPassPopup> SeasonPassPurchasePremiumPassPopup::Open(SeasonPassPopupVariant variant) {
  return OpenPopup<SeasonPassPurchasePremiumPassPopup>({}, variant);
}

void SeasonPassPurchasePremiumPassPopup::OnOpened() {
  OnClick(priceButton, [this] { Buy(); });
  OnClick(seeAllButton, [] { SeasonPassInfoRewardsPopup::Open(); });
  CloseOn<SeasonPassWeekOverEvent>();
  ShowThePrice();
  // One list of rewards serves both pictures. A season may lack either, and then ShowIfThere hides
  // that node.
  const Items rewards = Services::SeasonPass().CurrentSeason().AllRewards(true);
  ShowIfThere(cardBackPartImageReward, card_backs::GetSeasonCardBackPartSprite(rewards));
  ShowIfThere(cardBackImageReward, card_backs::GetSeasonCardBackSprite(rewards));
}

void SeasonPassPurchasePremiumPassPopup::ShowThePrice() {
  // The product list can be null or empty. Both cases end as a null product, which disables the
  // button and leaves the price text to the helper. Otherwise the first product is the one for
  // sale.
  const auto* products = Services::Shop().GetProducts(economy::CatalogGroupId::PQXStoreSeasonPass);
  const economy::Product* product = products && !products->empty() ? &products->front() : nullptr;
  priceButton->SetInteractable(product != nullptr);
  priceButtonText->SetText(shop::ShopPopupHelper::PriceText(product));
  // The id is kept and not the pointer, as the list belongs to the shop.
  if (product) productId = product->Id;
}

void SeasonPassPurchasePremiumPassPopup::Buy() {
  // On false the popup stays open, and the player can press again.
  if (shop::ShopPopupHelper::Buy(productId, {.target = &priceButton->Place()})) Close();
}

}  // namespace season_pass
