#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/enum.h"
#include "contracts/economy/chest_type.h"
#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"

namespace season_pass {

struct SeasonPassTierSettings {
  static void Describe(base::Describing<SeasonPassTierSettings>& type);

  // From 1. A season ends at the first number that is missing.
  int32_t tier = 0;
  // Counted from the end of the tier before.
  int32_t targetPoints = 0;
  std::vector<economy::SingleReward> freeRewards{};
  std::vector<economy::SingleReward> premiumRewards{};
};

struct SeasonPassSeasonSettings {
  static void Describe(base::Describing<SeasonPassSeasonSettings>& type);

  std::vector<SeasonPassTierSettings> tiers{};
};

struct SeasonPassSettings : virtual base::Object {
  static void Describe(base::Describing<SeasonPassSettings>& type);

  int32_t BonusBankMaximumPoints() const { return bonusBankMaxTiers * bonusBankPointsPerTier; }
  int32_t BonusBankCoinsPerTier() const {
    return bonusBankMaxTiers == 0 ? 0 : bonusBankMaximumCoin / bonusBankMaxTiers;
  }

  bool featureEnabled = true;
  bool bonusBankEnabled = false;
  int32_t bonusBankUnlockTier = 10;
  int32_t bonusBankMaximumCoin = 40'000;
  int32_t bonusBankMaxTiers = 10;
  int32_t bonusBankPointsPerTier = 7;
  int32_t unlockLevel = 39;
  int32_t pointsRewardLevelWin = 1;
  // The catalog fills it. A season keeps the table with which it was joined.
  SeasonPassSeasonSettings settings;

  // Only a developer's preset turns it off.
  bool ShowSeasonPassIntro = true;
};

ENUM(SeasonPassPopupVariant, None = 0, Default = 1, BonusBankEmphasis = 2, OldPopup = 3)

struct SeasonPassChestUISettings {
  static void Describe(base::Describing<SeasonPassChestUISettings>& type);

  economy::ChestType chestType{};
  int32_t minRewardsCount = 0;
};

struct SeasonPassAssetPathSettings {
  static void Describe(base::Describing<SeasonPassAssetPathSettings>& type);

  // The name of the popup's class.
  std::string assetType{};
  framework::AssetPath assetPath{};
  SeasonPassPopupVariant popupVariant{};
};

struct SeasonPassUISettings : virtual base::Object {
  static void Describe(base::Describing<SeasonPassUISettings>& type);

  // Without a variant, the popup's first template. Empty if it has none.
  std::string GetAssetPath(std::string_view popup, SeasonPassPopupVariant variant) const;
  // The largest that so many rewards fill.
  std::optional<economy::ChestType> TryGetFirstChestByRewardsCount(int32_t rewardsCount) const;

  int32_t seasonProgressBarPartFullWidth = 300;
  std::vector<SeasonPassChestUISettings> chestSettings;
  std::vector<SeasonPassAssetPathSettings> assetPathSettingsList;
};

}  // namespace season_pass

SETTINGS_GETTER(SeasonPass, season_pass::SeasonPassSettings)
SETTINGS_GETTER(SeasonPassUI, season_pass::SeasonPassUISettings)
