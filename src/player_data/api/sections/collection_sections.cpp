/*
 * Lists the members of the card and sticker types, so that they can be handled through their
 * descriptions. Members follow the header's order. A type held inside another is described on its
 * own, so each list names direct members only.
 */
#include "player_data/api/sections/collection_sections.h"

#include "base/believable.h"
#include "base/type.h"

namespace player_data {

DESCRIBE(CollectionsCardsDataDto) {
  type.FIELD(setIndex).FIELD(positionIndex).FIELD(rarity).FIELD(isNew);
}

DESCRIBE(CollectionsCardPackDto) {
  type.FIELD(rarity).FIELD(cardsPack);
}

DESCRIBE(CollectionsSetsDataDto) {
  type.FIELD(totalCardsInCollection).FIELD(isNew).FIELD(isRewardClaimed).FIELD(cardsData).FIELD(expiredAction);
}

DESCRIBE(CollectionsUserDataDto) {
  type.FIELD(duplicatesCounter).FIELD(totalCollectedCounter).FIELD(collectedTargetCounter);
  type.FIELD(pt1CardPackRandomIndex).FIELD(pt1CardCollectionRandomIndex).FIELD(isAPackOffered).FIELD(canOfferAPack);
  type.FIELD(pack).FIELD(setsData).FIELD(predefinedPackIndex).FIELD(packsWithoutNewSpecialCard);
}
// The one member with limits among these types, with zero as its lowest value. The text has to
// match the member's name.
LIMITS(CollectionsUserDataDto, {"packsWithoutNewSpecialCard", 0, INT32_MAX});

DESCRIBE(StickerDto) {
  type.FIELD(reference).FIELD(status).FIELD(amount);
}

DESCRIBE(StickerRewardDto) {
  type.FIELD(id).FIELD(complete).FIELD(reward);
}

DESCRIBE(StickerCollectionRecordDto) {
  type.FIELD(id).FIELD(introTimestamp).FIELD(activatedTimestamp).FIELD(completedTimestamp).FIELD(status);
  type.FIELD(stickers).FIELD(capstones).FIELD(sets);
}

DESCRIBE(StickerCollectionDataDto) {
  type.FIELD(records);
}

}  // namespace player_data
