/*
 * Describes the reward presentation settings field by field, from the small burst and notification
 * structs up to the section that contains them, and sets the ranges that some values must keep.
 * LIMITS names fields by string, so renaming a limited field means changing its string here as
 * well.
 */
#include "ui/bursts/reward_presentation_settings.h"

#include "base/believable.h"
#include "engine/core/fields.h"

namespace ui {

// A burst's speeds and seconds. The game waits for it to end.
LIMITS(framework::RangeFloat, {"Min", -20, 20}, {"Max", -20, 20});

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
// These are plain waits, so they start at 0, unlike the burst ranges above, which may be negative.
LIMITS(RewardPopupVisualSettings, {"BurstDelay", 0, 10}, {"ConsumedRewardCenterShowDuration", 0, 10});

DESCRIBE(StreakRewardCardAnimationSettings) {
  type.FIELD(initialCardPosition).FIELD(halfwayCardPosition).FIELD(initialCardRotation);
  type.FIELD(scalingDuration).FIELD(scalingEase).FIELD(pauseDuration).FIELD(rotationDuration).FIELD(rotationEase);
  type.FIELD(moveSegmentDuration).FIELD(moveEase).FIELD(vfxTempletPath);
}
// Just the four durations are bounded here; positions, rotation and easings are not.
LIMITS(StreakRewardCardAnimationSettings, {"scalingDuration", 0, 10}, {"pauseDuration", 0, 10},
       {"rotationDuration", 0, 10}, {"moveSegmentDuration", 0, 10});

DESCRIBE(RewardPresentationSettings) {
  type.FIELD(coinsAddedNotificationSettings).FIELD(coinsRemovedNotificationSettings);
  type.FIELD(tableauRewardsNotificationSettings);
  // The effect manager flies coins, stars, energy and boosters by coinBurstSettings when its
  // caller passes no settings, so a change there reaches well beyond coins.
  type.FIELD(coinBurstSettings).FIELD(starBurstSettings).FIELD(cardCoinBurstSettings);
  type.FIELD(rewardPopupVisualSettings).FIELD(streakRewardCardAnimationSettings);
}
SETTINGS_SECTION(RewardPresentationSettings);

}  // namespace ui
