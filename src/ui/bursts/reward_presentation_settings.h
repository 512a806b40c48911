#pragma once

#include <string>

#include "base/ordered_map.h"
#include "contracts/economy/reward_type.h"
#include "contracts/settings.h"
#include "engine/animation/easing.h"
#include "framework/asset_path.h"
#include "ui/bursts/burst_settings.h"

namespace ui {

struct AnimatedTextNotificationSettings {
  static void Describe(base::Describing<AnimatedTextNotificationSettings>& type);

  float ScaleInDuration = 0;
  engine::Easing ScaleInEasing = {};
  engine::Vec3 LocalOffset{};
  engine::Easing MoveEasing = {};
  float MoveDuration = 0;
  float WaitDuration = 0;
  float FadeInDuration = 0;
  engine::Easing FadeInEasing = {};
  float FadeOutDuration = 0;
  engine::Easing FadeOutEasing = {};
};

struct RewardVisualData {
  static void Describe(base::Describing<RewardVisualData>& type);

  std::string Name;
  framework::AssetPath SpritePath;
};

struct RewardPopupVisualSettings {
  static void Describe(base::Describing<RewardPopupVisualSettings>& type);

  // At the end of a level: from the place of a card in the stock pile to the gap before its coins.
  engine::Curve CardIndexToStartGap = {{0, 0.5f}, {30, 0.2f}};
  float BurstDelay = 0.5f;
  CloudBurstGravitateSettings StockPileCoinBurstSettings;
  int MaxCoinsPerCardAmount = 3;
  float ConsumedRewardCenterShowDuration = 0.5f;
  base::OrderedMap<economy::RewardType, RewardVisualData> RewardVisualDateByRewardType;
};

struct StreakRewardCardAnimationSettings {
  static void Describe(base::Describing<StreakRewardCardAnimationSettings>& type);

  engine::Vec3 initialCardPosition{};
  engine::Vec3 halfwayCardPosition{};
  engine::Vec3 initialCardRotation{};
  float scalingDuration = 0;
  engine::Easing scalingEase = {};
  float pauseDuration = 0;
  float rotationDuration = 0;
  engine::Easing rotationEase = {};
  float moveSegmentDuration = 0;
  engine::Easing moveEase = {};
  framework::AssetPath vfxTempletPath;
};

struct RewardPresentationSettings : base::Object {
  static void Describe(base::Describing<RewardPresentationSettings>& type);

  AnimatedTextNotificationSettings coinsAddedNotificationSettings;
  AnimatedTextNotificationSettings coinsRemovedNotificationSettings;
  AnimatedTextNotificationSettings tableauRewardsNotificationSettings;
  // Of every burst that is shown without settings of its own.
  CloudBurstGravitateSettings coinBurstSettings;
  CloudBurstGravitateSettings starBurstSettings;
  CloudBurstGravitateSettings cardCoinBurstSettings;
  RewardPopupVisualSettings rewardPopupVisualSettings;
  StreakRewardCardAnimationSettings streakRewardCardAnimationSettings;
};

}  // namespace ui

SETTINGS_GETTER(RewardPresentation, ui::RewardPresentationSettings)
