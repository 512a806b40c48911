#include "ui/bursts/reward_presentation_settings.h"

#include "engine/core/fields.h"

namespace ui {

DESCRIBE(BurstSettings) {
  type.FIELD(Friction).FIELD(StartSpeed).FIELD(StartExtraVerticalSpeed);
}

DESCRIBE(GravitateSettings) {
  type.FIELD(Delay)
      .FIELD(Duration)
      .FIELD(Easing)
      .FIELD(VerticalOffsetOverNormalizedTime)
      .FIELD(VerticalOffsetMultiplier);
}

DESCRIBE(CloudBurstGravitateSettings) {
  type.FIELD(Burst).FIELD(Gravitate).FIELD(ParticleLifetime);
}

DESCRIBE(AnimatedTextNotificationSettings) {
  type.FIELD(ScaleInDuration).FIELD(ScaleInEasing).FIELD(LocalOffset).FIELD(MoveEasing).FIELD(MoveDuration);
  type.FIELD(WaitDuration).FIELD(FadeInDuration).FIELD(FadeInEasing).FIELD(FadeOutDuration).FIELD(FadeOutEasing);
}

DESCRIBE(RewardVisualData) {
  type.FIELD(Name).FIELD(SpritePath);
}

DESCRIBE(RewardPopupVisualSettings) {
  type.FIELD(CardIndexToStartGap).FIELD(BurstDelay).FIELD(StockPileCoinBurstSettings).FIELD(MaxCoinsPerCardAmount);
  type.FIELD(ConsumedRewardCenterShowDuration).FIELD(RewardVisualDateByRewardType);
}

DESCRIBE(StreakRewardCardAnimationSettings) {
  type.FIELD(initialCardPosition).FIELD(halfwayCardPosition).FIELD(initialCardRotation);
  type.FIELD(scalingDuration).FIELD(scalingEase).FIELD(pauseDuration).FIELD(rotationDuration).FIELD(rotationEase);
  type.FIELD(moveSegmentDuration).FIELD(moveEase).FIELD(vfxTempletPath);
}

DESCRIBE(RewardPresentationSettings) {
  type.FIELD(coinsAddedNotificationSettings).FIELD(coinsRemovedNotificationSettings);
  type.FIELD(tableauRewardsNotificationSettings);
  type.FIELD(coinBurstSettings).FIELD(starBurstSettings).FIELD(cardCoinBurstSettings);
  type.FIELD(rewardPopupVisualSettings).FIELD(streakRewardCardAnimationSettings);
}
SETTINGS_SECTION(RewardPresentationSettings);

}  // namespace ui
