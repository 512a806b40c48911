/*
 * Fills a popup with one pack's icon, amount and price, and starts the purchase from its button.
 * It closes when purchased products start to be added, not when the button is tapped, so a
 * purchase that comes to nothing leaves it open.
 */
#include "features/shop/tokens/tokens_upsell_popup.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/shop/product_views.h"
#include "features/shop/purchased_products.h"
#include "features/shop/shop_popup_helper.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"

namespace shop {

DESCRIBE(TokensUpsellPopup) {
  type.From<OstrelPopupController>().FIELD(stateRoot).FIELD(tokenIcon).FIELD(price).FIELD(quantity).FIELD(buyButton);
}
COMPONENT(TokensUpsellPopup);

engine::Ref<TokensUpsellPopup> TokensUpsellPopup::Open(TokensUpsellType type, const economy::Product& pack) {
  const auto popup = ui::PopupManager::Instance().Open<TokensUpsellPopup>();
  popup->Init(type, pack);
  return popup;
}

void TokensUpsellPopup::Init(TokensUpsellType type, const economy::Product& pack) {
  // The states go by the enum's names, so renaming a value means renaming its state.
  stateRoot->SetState(base::TextOf(type));
  // Shows the first item of the pack. Without contents, the icon and quantity stay as they were.
  if (const auto* contents = pack.GetDeliverables(); contents && !contents->empty()) {
    ShowIcon(*tokenIcon, contents->front().itemType);
    quantity->SetText(ui::Format(contents->front().ToInventoryItem(), ui::ItemFormat::PrefixPlus));
  }
  price->SetText(ShopPopupHelper::PriceText(&pack));
  // Copies the id, because the pack is only borrowed for this call.
  OnClick(buyButton, [this, id = pack.Id] { ShopPopupHelper::Buy(id, {&price->Place()}); });
  Own(Services::EventBus().Listen<AddPurchasedProductsStartEvent>([this] { Close(); }));
}

}  // namespace shop
