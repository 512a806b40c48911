/*
 * Names the fields of three save structures, one Describe body per type; the list of reward
 * unlocks relies on its element type's own description.
 */
#include "contracts/economy/saved_records.h"

#include "base/type.h"

namespace economy {

DESCRIBE(FreeRecoveryBundleData) {
  type.FIELD(pendingOfferId)
      .FIELD(lossesAfterPurchase)
      .FIELD(purchaseTimestamp)
      .FIELD(cooldownEndTimestamp)
      .FIELD(grantPending);
}

DESCRIBE(PreRegistrationRewardUnlockUserData) {
  type.FIELD(itemType).FIELD(unlockLevel);
}

DESCRIBE(PreRegistrationUserData) {
  type.FIELD(hasCheckedPreRegistration).FIELD(rewardUnlocksUserData);
}

}  // namespace economy
