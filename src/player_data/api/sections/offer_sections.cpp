/*
 * Gives each offer record its description, so that generic code can walk the members without
 * knowing the struct. Each body adds the members in the order the header declares them, and lists
 * such as records lead on to the descriptions of their element types. A member added to a struct
 * but not named here would stay out of its description.
 */
#include "player_data/api/sections/offer_sections.h"

#include "base/type.h"

namespace player_data {

DESCRIBE(PiggyBankPlayerDataDto) {
  // Each further type statement extends the same description, so the split into two only keeps the
  // lines short.
  type.FIELD(currentCoins).FIELD(offeredCoins).FIELD(destroyedInLevel).FIELD(capReachedInLevel).FIELD(didntBuyTimes);
  type.FIELD(popupCount).FIELD(lastOfferedTimestampSeconds).FIELD(lastUnlockedAtLevel);
}

DESCRIBE(PreRegistrationRewardDto) {
  type.FIELD(itemTypeId).FIELD(unlockLevel);
}

DESCRIBE(PreRegistrationDto) {
  type.FIELD(hasPreReg).FIELD(rewards);
}

DESCRIBE(CascadingOfferRecordDto) {
  type.FIELD(id).FIELD(activatedTimestamp).FIELD(completedTimestamp).FIELD(status).FIELD(index);
  type.FIELD(displayedTimestamp);
}

DESCRIBE(CascadingOfferDataDto) {
  type.FIELD(records);
}

DESCRIBE(CalendarOfferRecordDto) {
  type.FIELD(id).FIELD(activatedTimestamp).FIELD(completedTimestamp).FIELD(status);
}

DESCRIBE(CalendarOfferDataDto) {
  type.FIELD(records);
}

DESCRIBE(GenericOfferRecordDto) {
  type.FIELD(id).FIELD(ordinal).FIELD(purchases).FIELD(triggeredTimestamp).FIELD(displayedTimestamp);
  type.FIELD(completedTimestamp).FIELD(status);
}

DESCRIBE(GenericOfferDataDto) {
  type.FIELD(records);
}

DESCRIBE(FreeRecoveryBundleDataDto) {
  type.FIELD(pendingOfferId).FIELD(lossesAfterPurchase).FIELD(purchaseTimestamp).FIELD(cooldownEndTimestamp);
  type.FIELD(grantPending);
}

}  // namespace player_data
