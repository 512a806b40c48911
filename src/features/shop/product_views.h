#pragma once
// How a product's contents are shown, in the shop and in offers.

#include <span>

#include "rules/economy/inventory_item.h"
#include "ui/controls/list_view.h"
#include "ui/formatting/item_format.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace shop {

// What the player would get for it now: scaled coins are coins.
rules::InventoryItem AsShown(const rules::InventoryItem& item);
void ShowIcon(engine::Image& image, rules::ItemType type);

// An icon with "+3". Template: shop/product_line.
class ShopProductListItem final : public ui::ListItemOf<rules::InventoryItem> {
 public:
  static void Describe(base::Describing<ShopProductListItem>& type);

 private:
  void OnDataChanged() override;

  engine::Ref<engine::Image> productIcon;
  engine::Ref<engine::Label> productAmount;
};

// The first item large, and a line for each of the others. Template: shop/coins_and_products.
class CoinsAndProducts final : public ui::UiControl {
 public:
  static void Describe(base::Describing<CoinsAndProducts>& type);

  void Show(std::span<const rules::InventoryItem> items, ui::ItemFormat formatOfTheFirst = ui::ItemFormat::None);

 private:
  // Without an amount, all items get a line.
  engine::OptionalRef<engine::Image> rewardIconImage;
  engine::OptionalRef<engine::Label> rewardAmount;
  engine::OptionalRef<ui::ListView> otherRewardsListView;
};

}  // namespace shop
