/*
 * Ties the piggy bank, the recovery bundle and the token upsell to their JSON names. The first two
 * are sections; TokensUpsellConfig is only described, so that the event settings that contain it
 * can be read as a whole.
 */
#include "player_data/settings/features/single_offer_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(PiggyBankSettings);
SETTINGS_SECTION(FreeRecoveryBundleSettings);

DESCRIBE(PiggyBankSettings) {
  // The switch and the level are read separately; UnlockPiggyBankAtLevel() combines them.
  type.FIELD(EnablePiggyBank).FIELD(unlockPiggyBankAtLevel).FIELD(piggyBankFloorMultiplier).FIELD(piggyBankCap);
  type.FIELD(fillRateWon).FIELD(fillRateQuit).FIELD(coolDownLevels).FIELD(destructionAfterLevels).FIELD(didntBuy);
  type.FIELD(coolDownDidntBuy).FIELD(goneItemRewardType).FIELD(goneItemRewardAmount).FIELD(maxPopups);
  type.FIELD(maxPopupsPerSession).FIELD(popupCooldownSeconds).FIELD(firstPopupDelayLevels);
}

DESCRIBE(FreeRecoveryBundleSettings) {
  type.FIELD(enabled).FIELD(targetOfferIds).FIELD(lossStreakThreshold).FIELD(unlockLevel).FIELD(episodeExpirySeconds);
  type.FIELD(cooldownSeconds).FIELD(rewardItems);
}

DESCRIBE(TokensUpsellConfig) {
  type.FIELD(tokenProductId).FIELD(upsellEnabled).FIELD(backoffTimerSeconds);
}

}  // namespace player_data
