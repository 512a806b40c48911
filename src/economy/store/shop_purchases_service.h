#pragma once

#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "economy/store/store_service.h"
#include "framework/disposables.h"

namespace economy {

// Grants what was bought or given away, and keeps the loading indicator up while a purchase is open. A purchase that
// outlasts the indicator still grants when it ends.
class ShopPurchasesService final : public framework::IGameService, public virtual base::IDisposable {
 public:
  static constexpr std::string_view FreeGiftWheelProductId = "FreeGiftWheel";

  ShopPurchasesService(IShopService& shop, IStoreService& store, framework::IEventBus& bus)
      : shop(shop), store(store), bus(bus) {}

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override { disposables.Dispose(); }

 private:
  void Grant(const AddPurchasedProductsEvent& event);
  void OnStartedPurchase(const StartedPurchaseEvent&);
  void OnEndedPurchase(const EndedPurchaseEvent&);
  base::Routine WaitForPurchaseOrTimeout();

  IShopService& shop;
  IStoreService& store;
  framework::IEventBus& bus;
  int64_t gameRoundId = 0;
  bool waitForPurchaseEnded = false;
  bool isInitialized = false;
  framework::CompositeDisposable disposables;
};

}  // namespace economy
