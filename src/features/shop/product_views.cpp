/*
 * Turns inventory items into icons and amount texts. CoinsAndProducts draws the first item large
 * and hands the rest to a list view, while ShopProductListItem draws one item as a line whenever
 * its data changes.
 */
#include "features/shop/product_views.h"

#include "contracts/economy/rewards_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/items/item_icons.h"

namespace shop {

using rules::InventoryItem;

InventoryItem AsShown(const InventoryItem& item) {
  const economy::RewardBundle shown = Services::Rewards().ResolveToDisplay(item, {}, false);
  // An item that resolves to nothing is shown as it is, and of several rewards only the first
  // counts.
  return shown.Rewards.empty() ? item : shown.Rewards.front();
}

void ShowIcon(engine::Image& image, rules::ItemType type) {
  image.SetSpriteNamed(ui::GetIconPath(type).Path());
}

DESCRIBE(ShopProductListItem) {
  type.FIELD(productIcon).FIELD(productAmount);
}
COMPONENT(ShopProductListItem);

void ShopProductListItem::OnDataChanged() {
  ShowIcon(*productIcon, Data().Type);
  productAmount->SetText(ui::Format(Data(), ui::ItemFormat::PrefixPlus));
}

DESCRIBE(CoinsAndProducts) {
  type.FIELD(rewardIconImage).FIELD(rewardAmount).FIELD(otherRewardsListView);
}
COMPONENT(CoinsAndProducts);

void CoinsAndProducts::Show(std::span<const InventoryItem> items, ui::ItemFormat formatOfTheFirst) {
  if (rewardAmount && !items.empty()) {
    const InventoryItem main = AsShown(items.front());
    if (rewardIconImage) ShowIcon(*rewardIconImage, main.Type);
    rewardAmount->SetText(ui::Format(main, formatOfTheFirst));
    // Taken off the span so that the list doesn't repeat it: of three items, the list gets two.
    // These go on as they came, without AsShown.
    items = items.subspan(1);
  }
  if (otherRewardsListView) otherRewardsListView->SetDataSource(std::vector(items.begin(), items.end()));
}

}  // namespace shop
