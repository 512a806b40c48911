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
  Own(item.VisualizedBalanceUpdated.Subscribe(base::Bind<&BoosterCostView::OnBalanceUpdated>(this)));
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

// The badge of a card is hidden while the card is away, and a purchase doesn't bring it back.
void BoosterCostView::OnBalanceUpdated(uint32_t newBalance, int32_t change) {
  inventoryAmountLabel->SetText(std::to_string(newBalance));
  const bool isOfAButton = itemType == ItemType::ExtraCards || itemType == ItemType::Undo;
  const bool isShown = costLabelComponent->IsActive() || inventoryComponent->IsActive();
  if (isOfAButton || (isShown && change > 0)) Show(true);
}

}  // namespace hud
