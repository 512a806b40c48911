#pragma once

#include <optional>
#include <string>
#include <vector>

#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "rules/economy/inventory_item.h"

namespace economy {

// Items that were granted outside the game's flow, and wait to be shown on the home screen.
struct UnshownRewards {
  std::vector<rules::InventoryItem> items{};
  std::optional<std::string> customPopupPrefix{};
};

class IUnshownRewardsSource : public virtual base::Object {
 public:
  // Each item is handed over once.
  virtual UnshownRewards TakeRewardItems() = 0;
};

class IPreRegistrationService : public virtual IUnshownRewardsSource, public virtual framework::IGameService {
 public:
  // The first call decides for good whether the player gets the gift.
  virtual void TryMarkHasCheckedPreRegistration(bool isPreRegistrationProduct) = 0;
  // For the tutorial that introduces an item: reminds the player that the gift held some.
  virtual void TryTriggerRewardUnlockNotification(rules::ItemType type) = 0;
};

class IClaimsService : public virtual IUnshownRewardsSource, public virtual framework::IGameService {};
class IItemDelivererService : public virtual IUnshownRewardsSource, public virtual framework::IGameService {};

}  // namespace economy

SERVICE_GETTER(PreRegistration, economy::IPreRegistrationService)
