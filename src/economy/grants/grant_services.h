#pragma once

#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "rules/economy/item_type.h"

namespace economy {

class IPreRegistrationService : public virtual framework::IGameService {
 public:
  // The first call decides for good whether the player gets the gift.
  virtual void TryMarkHasCheckedPreRegistration(bool isPreRegistrationProduct) = 0;
  // For the tutorial that introduces an item: reminds the player that the gift held some.
  virtual void TryTriggerRewardUnlockNotification(rules::ItemType type) = 0;
};

class IClaimsService : public virtual framework::IGameService {};
class IItemDelivererService : public virtual framework::IGameService {};

}  // namespace economy

SERVICE_GETTER(PreRegistration, economy::IPreRegistrationService)
