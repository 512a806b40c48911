#pragma once
// The offers that belong to no family. The catalog overwrites much of this when it is loaded.

#include <string>
#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace player_data {

struct FreeRecoveryBundleSettings : virtual base::Object {
  static void Describe(base::Describing<FreeRecoveryBundleSettings>& type);

  bool enabled = false;
  // The offers whose purchase it waits for.
  std::vector<std::string> targetOfferIds{"PQXHCPack1", "PiggyBank0", "PQXBundlePack1", "CascadedOfferBundle2",
                                          "PQXBundlePack2"};
  // So many losses in a row open an episode.
  int32_t lossStreakThreshold = 2;
  int32_t unlockLevel = 26;
  int32_t episodeExpirySeconds = 3600;
  int32_t cooldownSeconds = 604800;
  std::vector<economy::SingleReward> rewardItems;
};

// How an event sells more of its tokens.
struct TokensUpsellConfig {
  static void Describe(base::Describing<TokensUpsellConfig>& type);

  std::string tokenProductId;
  bool upsellEnabled = false;
  // Between two offers.
  int32_t backoffTimerSeconds = 0;
};

}  // namespace player_data
