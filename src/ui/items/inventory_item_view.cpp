/*
 * Shows an item's sprite in the UI or in the world. Both views use one helper, which loads the
 * sprite and hands the loaded asset to the view to own, so the view is the holder of what it
 * displays.
 */
#include "ui/items/inventory_item_view.h"

#include "base/culture.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/items/item_icons.h"

namespace ui {
namespace {

engine::Ref<engine::Sprite> IconFor(engine::Component& holder, rules::ItemType type) {
  const auto sprite = LoadIconSprite(type);
  holder.Own(sprite);
  return sprite.LoadedAsset();
}

}  // namespace

COMPONENT(InventoryItemView);
COMPONENT(InventoryItemView3D);

void InventoryItemView::Describe(base::Describing<InventoryItemView>& type) {
  type.FIELD(icon).FIELD(amountLabel);
}

void InventoryItemView::SetItem(const rules::InventoryItem& newItem) {
  // The exchange stores the new item and compares the old one with it in one step, so setting an
  // equal item again loads no sprite.
  if (std::exchange(item, newItem) == newItem) return;
  if (icon) icon->SetSprite(IconFor(*this, item.Type));
  if (amountLabel) amountLabel->SetText("+" + base::Culture::Current().Grouped(item.Amount));
}

void InventoryItemView3D::DisplayIcon(rules::ItemType type) {
  Get<engine::SpriteRenderer>()->SetSprite(IconFor(*this, type));
}

}  // namespace ui
