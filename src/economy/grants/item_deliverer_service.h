#pragma once

#include "economy/grants/server_grants_service.h"
#include "native/commerce/item_deliverer.h"

namespace sdk {
struct IItemDeliverer;
}

namespace economy {

// Puts the items that the server sends, such as compensations, into the inventory. An item that cannot be granted is
// logged and passed over.
class ItemDelivererService final : public IItemDelivererService, public ServerGrantsService {
 public:
  ItemDelivererService(Prerequisites needs, framework::IEventBus& bus)
      : ServerGrantsService("ItemDelivererService", "SyncServerDeliveries",
                            ui::GenericGrantedRewardsPopupType::Compensation, std::move(needs), bus) {}

 private:
  base::Routine Connect() override;
  void AskServer() override;
  void ClaimAllItems(const std::string& delivererId, const native::ItemDelivererItemIdPackage& package);
  void AcceptDelivery(const std::string& delivererId, const native::ItemDelivererItemPackage& package);
  void OnNotified();
  // False if it is to be applied again.
  bool Apply(const native::ItemDelivererNotification& notification);
  void Grant(const rules::InventoryItem& item, const native::Text& transactionRef);

  sdk::IItemDeliverer* deliverer = nullptr;
};

}  // namespace economy
