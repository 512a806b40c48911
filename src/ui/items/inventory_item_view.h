#pragma once

#include "rules/economy/inventory_item.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace ui {

// An item's icon and "+amount". Fields: icon, amountLabel; either may be missing.
class InventoryItemView : public UiControl {
 public:
  static void Describe(base::Describing<InventoryItemView>& type);

  const rules::InventoryItem& Item() const { return item; }
  void SetItem(const rules::InventoryItem& newItem);

 private:
  engine::OptionalRef<engine::Image> icon;
  engine::OptionalRef<engine::Label> amountLabel;
  rules::InventoryItem item;
};

// An item's icon in the world, through the sprite renderer of its node.
class InventoryItemView3D final : public engine::Component {
 public:
  void DisplayIcon(rules::ItemType type);
};

}  // namespace ui
