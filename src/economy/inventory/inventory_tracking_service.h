#pragma once

#include "base/subscription.h"
#include "framework/context/game_service.h"

namespace economy {

// Reports the main balances once a run, after the inventory's first exchange with the server, however that ends.
class InventoryTrackingService final : public framework::IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  void OnServerSyncCompleted();

  base::Subscription firstSync;
  bool isInitialized = false;
};

}  // namespace economy
