#pragma once

#include <vector>

#include "contracts/economy/single_reward.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"
#include "framework/calendar/event_schedule.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace hi_lo {

struct VuDaZuzuroTierSettings {
  static void Describe(base::Describing<VuDaZuzuroTierSettings>& type);

  int32_t Number() const { return index + 1; }

  int32_t index = 0;
  // To be guessed. The row has one more, its first.
  int32_t cardsAmount = 0;
  std::vector<economy::SingleReward> rewards{};
};

// The game of higher or lower. The catalog replaces its tiers and extra rewards.
struct VuDaZuzuroSettings : virtual base::Object {
  static void Describe(base::Describing<VuDaZuzuroSettings>& type);

  bool isFeatureEnabled = false;
  int32_t unlockLevel = 25;
  int32_t newEventTokensAmount = 3;
  // Before the stake.
  int32_t winTokensAmount = 1;
  framework::AssetPath cardBackSpriteAssetPath;
  framework::EventScheduleConfig scheduleConfig;
  std::vector<VuDaZuzuroTierSettings> tierSettingsList;
  // For each right guess. Only the first counts, and only as coins.
  std::vector<economy::SingleReward> extraRewards;
  ui::AnimatedTextNotificationSettings extraRewardsNotificationSettings;
  player_data::TokensUpsellConfig tokensUpsellConfig;
  // Tokens that are left at the end are exchanged, not dropped.
  bool tokenReplacementEnabled = false;

  // For the developer's presets.
  bool IsAutomaticStartPopupOpeningDisabled = false;
};

}  // namespace hi_lo

SETTINGS_GETTER(VuDaZuzuroSettings, hi_lo::VuDaZuzuroSettings)
