/*
 * Ties the members of VuDaZuzuroSettings and its tiers to their JSON names. A member that isn't
 * listed here isn't read from the JSON, and a renamed one needs the JSON renamed too.
 */
#include "player_data/settings/features/hi_lo_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(VuDaZuzuroSettings);

DESCRIBE(VuDaZuzuroTierSettings) {
  type.FIELD(index).FIELD(cardsAmount).FIELD(rewards);
}

DESCRIBE(VuDaZuzuroSettings) {
  type.FIELD(isFeatureEnabled).FIELD(unlockLevel).FIELD(newEventTokensAmount).FIELD(winTokensAmount);
  type.FIELD(cardBackSpriteAssetPath).FIELD(scheduleConfig).FIELD(tierSettingsList).FIELD(extraRewards);
  type.FIELD(extraRewardsNotificationSettings).FIELD(tokensUpsellConfig).FIELD(tokenReplacementEnabled);
}

}  // namespace player_data
