/*
 * Describes the fields of the crown cards' settings and saved records by name, and holds the few
 * operations on packs and sets that need more than their plain fields. The lookups return pointers
 * into the record's own vectors, so a pointer must not be kept while cards or sets are added.
 */
#include "features/crown_cards/collections_data.h"

#include <algorithm>
#include <tuple>

#include "base/believable.h"
#include "base/type.h"

namespace crown_cards {

SETTINGS_SECTION(DaradEvezsSpecialEventSettings, "daradEvezsSpecialEventSettings");

DESCRIBE(DaradEvezsSpecialEventSettings) {
  type.FIELD(enabled).FIELD(onExpiredAction).FIELD(specialEventId).FIELD(packsUntilGuaranteedNewSpecialCard);
  type.FIELD(specialCardChance).FIELD(activityId).FIELD(startTimestamp).FIELD(endTimestamp);
}

DESCRIBE(CollectionsCardsData) {
  type.FIELD(setIndex).FIELD(positionIndex).FIELD(rarity).FIELD(isNew);
}

DESCRIBE(CollectionsCardPack) {
  type.FIELD(rarity).FIELD(cardsPack);
}

DESCRIBE(CollectionsSetsData) {
  type.FIELD(totalCardsInCollection).FIELD(isNew).FIELD(isRewardClaimed).FIELD(cardsData).FIELD(expiredAction);
}

DESCRIBE(CollectionsUserData) {
  type.FIELD(duplicatesCounter).FIELD(totalCollectedCounter).FIELD(collectedTargetCounter);
  type.FIELD(PT1CardPackRandomIndex).FIELD(PT1CardCollectionRandomIndex).FIELD(isAPackOffered).FIELD(canOfferAPack);
  type.FIELD(pack).FIELD(setsData).FIELD(predefinedPackIndex).FIELD(gameRoundId).FIELD(packsWithoutNewSpecialCard);
}
LIMITS(CollectionsUserData, {"packsWithoutNewSpecialCard", 0, INT32_MAX});

DESCRIBE(CollectionsDrawnPacksData) {
  type.FIELD(balances);
}
LIMITS(CollectionsDrawnPacksData, {"balances", 0, UINT32_MAX});

// False sorts before true, so the negated flag puts new cards first, followed by set and position.
void CollectionsCardPack::Sort() {
  std::ranges::stable_sort(cardsPack, {}, [](const CollectionsCardsData& card) {
    return std::tuple(!card.isNew, card.setIndex, card.positionIndex);
  });
}

// Keeps the pack's rarity at the highest of its cards; writing to cardsPack directly leaves it
// unchanged.
void CollectionsCardPack::Add(const CollectionsCardsData& card) {
  cardsPack.push_back(card);
  rarity = std::max(rarity, card.rarity);
}

// Searches by the stored position because cardsData need not hold every card of the set, so an
// index into it says nothing about the position. Null means that the card isn't owned.
const CollectionsCardsData* CollectionsSetsData::CardAt(int32_t position) const {
  const auto card = std::ranges::find(cardsData, position, &CollectionsCardsData::positionIndex);
  return card == cardsData.end() ? nullptr : &*card;
}

// An index out of range gives null, and the search for an active special set relies on this when
// it runs past the last one.
CollectionsSetsData* CollectionsUserData::Set(int32_t index) {
  return index >= 0 && index < SetCount() ? &setsData[static_cast<size_t>(index)] : nullptr;
}

}  // namespace crown_cards
