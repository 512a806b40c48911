/*
 * Ties the recovery bundle and the token upsell to their JSON names. TokensUpsellConfig has no
 * section of its own, because it is a part of other sections.
 */
#include "player_data/settings/features/recovery_and_upsell_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(FreeRecoveryBundleSettings);

DESCRIBE(FreeRecoveryBundleSettings) {
  type.FIELD(enabled).FIELD(targetOfferIds).FIELD(lossStreakThreshold).FIELD(unlockLevel).FIELD(episodeExpirySeconds);
  type.FIELD(cooldownSeconds).FIELD(rewardItems);
}

DESCRIBE(TokensUpsellConfig) {
  type.FIELD(tokenProductId).FIELD(upsellEnabled).FIELD(backoffTimerSeconds);
}

}  // namespace player_data
