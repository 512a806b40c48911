#pragma once
// The offers that belong to no family. The catalog overwrites much of this when it is loaded.

#include <string>
#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"

namespace player_data {

struct PiggyBankSettings : virtual base::Object {
  static void Describe(base::Describing<PiggyBankSettings>& type);

  int32_t UnlockPiggyBankAtLevel() const { return EnablePiggyBank ? unlockPiggyBankAtLevel : 10'000'000; }

  bool EnablePiggyBank = true;
  int32_t unlockPiggyBankAtLevel = 0;
  // The share of a full bank from which it can be bought.
  float piggyBankFloorMultiplier = 0;
  int32_t piggyBankCap = 0;
  // The share of a level's coins that goes in.
  float fillRateWon = 0;
  float fillRateQuit = 0;
  int32_t coolDownLevels = 0;
  // Counted from when it is full.
  int32_t destructionAfterLevels = 0;
  // After so many banks that weren't bought, the longer cool-down applies.
  int32_t didntBuy = 0;
  int32_t coolDownDidntBuy = 0;
  // The consolation when a bank is gone.
  rules::ItemType goneItemRewardType{};
  int32_t goneItemRewardAmount = 0;
  int32_t maxPopups = 0;
  int32_t maxPopupsPerSession = 0;
  int32_t popupCooldownSeconds = 0;
  int32_t firstPopupDelayLevels = 0;
};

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

SETTINGS_GETTER(PiggyBank, player_data::PiggyBankSettings)
