#pragma once

#include "engine/math/vectors.h"
#include "rules/economy/inventory_item.h"
#include "ui/controls/ui_control.h"
#include "ui/formatting/item_format.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace rewards {

// One reward of the rewards popup. Templates: `reward_slot`, `token_conversion_slot`.
class RewardsPopupReward : public ui::UiControl {
 public:
  static void Describe(base::Describing<RewardsPopupReward>& type);

  const rules::InventoryItem& Item() const { return item; }
  void SetItem(const rules::InventoryItem& newItem) { Show(newItem, ui::ItemFormat::PrefixPlus); }
  void SetItemWithoutPrefix(const rules::InventoryItem& newItem) { Show(newItem, ui::ItemFormat::None); }
  // What the item has turned into.
  void SetCostItem(const rules::InventoryItem& costItem);

  void SetAlphas(float ofIcon, float ofLabel);
  // The picture goes in a shower of sparks, and the words fade.
  void Burst();
  engine::Transform& MovablePart() const { return iconRoot->Place(); }

 private:
  void Show(const rules::InventoryItem& newItem, ui::ItemFormat format);

  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Image> iconShadow;
  engine::Ref<engine::Label> amountLabel;
  engine::Ref<engine::SceneObject> iconRoot;
  engine::Ref<engine::SceneObject> vfx;
  engine::OptionalRef<engine::SceneObject> costGroup;
  engine::OptionalRef<engine::Image> costIcon;
  engine::OptionalRef<engine::Label> costLabel;
  rules::InventoryItem item;
};

// Shares its rectangle out among any number of rewards, in centred rows. Fields: cell, largestScale.
class RewardsPopupPositions : public engine::Component {
 public:
  static void Describe(base::Describing<RewardsPopupPositions>& type);

  // An argument error unless the index is one of the count.
  engine::Vec3 GetWorldPosition(int count, int index) const;
  float ScaleFor(int count) const { return ScaleFor(count, RowsFor(count)); }

 private:
  // As many as let the rewards be largest.
  int RowsFor(int count) const;
  float ScaleFor(int count, int rows) const;

  engine::Vec2 cell{300, 320};
  float largestScale = 1;
};

}  // namespace rewards
