/*
 * Makes the refill's tuning, with its nested list of targets, readable from JSON and adds it as a
 * section under its class name.
 */
#include "contracts/rewards/coin_refill_service.h"

#include "base/type.h"

namespace rewards {

DESCRIBE(RefillTarget) {
  type.FIELD(targetMinute).FIELD(targetGameStartCosts);
}

DESCRIBE(CoinRefillServiceSettings) {
  type.FIELD(featureEnabled).FIELD(availableFromLevel).FIELD(refillTargets).FIELD(adsButtonActivationBehaviour);
  type.FIELD(minMinutesLeftToActivateAdsButton).FIELD(maxMinutesLeftToActivateAdsButton);
  type.FIELD(minutesDiscountedOnAdRewarded);
}
SETTINGS_SECTION(CoinRefillServiceSettings);

}  // namespace rewards
