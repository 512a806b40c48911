#include "hud/buttons/booster_cost_view.h"

#include "contracts/economy/inventory_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"

namespace hud {

using rules::ItemType;

DESCRIBE(BoosterCostView) {
  type.FIELD(itemType).FIELD(costLabelComponent).FIELD(inventoryComponent).FIELD(inventoryAmountLabel);
}
COMPONENT(BoosterCostView);

void BoosterCostView::OnCreated() {
  economy::IInventoryItem& item = *Services::Inventory().GetItem(itemType);
  Own(item.VisualizedBalanceUpdated.Subscribe([this](uint32_t balance, int32_t) { OnBalanceUpdated(balance); }));
}

bool BoosterCostView::HasInventory() const {
  return Services::Inventory().Item(itemType).HasAny();
}

void BoosterCostView::UpdatedCostInformation() {
  Show(true);
  inventoryAmountLabel->SetText(std::to_string(Services::Inventory().Item(itemType).VisualizedBalance()));
}

void BoosterCostView::Show(bool isShown) {
  costLabelComponent->SetActive(isShown && !HasInventory());
  inventoryComponent->SetActive(isShown && HasInventory());
}

// The badge of a card is hidden while the card is away, so its owner decides when it shows.
void BoosterCostView::OnBalanceUpdated(uint32_t newBalance) {
  inventoryAmountLabel->SetText(std::to_string(newBalance));
  if (itemType == ItemType::ExtraCards || itemType == ItemType::Undo) UpdatedCostInformation();
}

}  // namespace hud
