#pragma once

#include "engine/core/component.h"
#include "rules/economy/item_type.h"

namespace engine {
class Label;
}

namespace hud {

// Shows how many of a booster the player owns, or else its price.
// Fields: itemType, costLabelComponent, inventoryComponent, inventoryAmountLabel.
class BoosterCostView final : public engine::Component {
 public:
  static void Describe(base::Describing<BoosterCostView>& type);

  bool HasInventory() const;
  void UpdatedCostInformation();
  // The part that fits what the player owns, or neither.
  void Show(bool isShown);

 private:
  void OnCreated() override;
  void OnStarted() override { UpdatedCostInformation(); }
  void OnBalanceUpdated(uint32_t newBalance, int32_t change);

  rules::ItemType itemType{};
  engine::Ref<engine::SceneObject> costLabelComponent;
  engine::Ref<engine::SceneObject> inventoryComponent;
  engine::Ref<engine::Label> inventoryAmountLabel;
};

}  // namespace hud
