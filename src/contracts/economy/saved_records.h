#pragma once

#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "rules/economy/item_type.h"

// The economy's saves that the game server keeps a copy of.
namespace economy {

// Times are Unix seconds, and 0 where there is none.
struct FreeRecoveryBundleData {
  static void Describe(base::Describing<FreeRecoveryBundleData>& type);

  // The purchase that opened the running episode; empty when none runs.
  std::string pendingOfferId;
  int32_t lossesAfterPurchase = 0;
  int64_t purchaseTimestamp = 0;
  int64_t cooldownEndTimestamp = 0;
  bool grantPending = false;
};

// An item of the gift that the player cannot use before some level.
struct PreRegistrationRewardUnlockUserData {
  static void Describe(base::Describing<PreRegistrationRewardUnlockUserData>& type);
  bool operator==(const PreRegistrationRewardUnlockUserData&) const = default;

  rules::ItemType itemType{};
  int32_t unlockLevel = 0;
};

struct PreRegistrationUserData {
  static void Describe(base::Describing<PreRegistrationUserData>& type);

  bool hasCheckedPreRegistration = false;
  std::vector<PreRegistrationRewardUnlockUserData> rewardUnlocksUserData;
};

}  // namespace economy
