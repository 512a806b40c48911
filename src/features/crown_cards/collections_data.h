#pragma once
// The player's crown cards. A card is known by its set and its position there, both counted from 0.

#include <cstdint>
#include <limits>
#include <vector>

#include "base/clock.h"
#include "base/enum.h"
#include "contracts/settings.h"
#include "framework/persistence/persisted.h"
#include "rules/economy/item_type.h"

namespace crown_cards {

// Whether a special set stays in the albums after its event.
ENUM(ExpiredAction, RemoveAlways = 0, KeepIfAnyCardCollected = 1, KeepIfAllCardsCollected = 2);

struct CollectionsCardsData {
  static void Describe(base::Describing<CollectionsCardsData>& type);
  bool operator==(const CollectionsCardsData&) const = default;

  int32_t setIndex = 0;
  int32_t positionIndex = 0;
  // Its stars.
  int32_t rarity = 0;
  // In a pack: not owned when the pack was drawn. In a set: not looked at yet.
  bool isNew = false;
};

struct CollectionsCardPack {
  static void Describe(base::Describing<CollectionsCardPack>& type);

  // New cards first, then by set and position.
  void Sort();
  void Clear() { *this = {}; }
  bool HasCards() const { return !cardsPack.empty(); }
  // Raises the pack's rarity to the card's.
  void Add(const CollectionsCardsData& card);

  int32_t rarity = 0;
  std::vector<CollectionsCardsData> cardsPack{};
};

struct CollectionsSetsData {
  static void Describe(base::Describing<CollectionsSetsData>& type);

  // Null for one that is not owned.
  const CollectionsCardsData* CardAt(int32_t position) const;
  int32_t CardCount() const { return static_cast<int32_t>(cardsData.size()); }
  bool IsComplete() const { return CardCount() == totalCardsInCollection; }

  int32_t totalCardsInCollection = 0;
  bool isNew = true;
  bool isRewardClaimed = false;
  std::vector<CollectionsCardsData> cardsData{};
  // An ExpiredAction.
  int32_t expiredAction = 0;
};

struct CollectionsUserData {
  static void Describe(base::Describing<CollectionsUserData>& type);

  // Null for one that the record lacks.
  CollectionsSetsData* Set(int32_t index);
  int32_t SetCount() const { return static_cast<int32_t>(setsData.size()); }

  // The stars of all duplicates.
  int32_t duplicatesCounter = 0;
  int32_t totalCollectedCounter = 0;
  // The total at which the meter pays next.
  int32_t collectedTargetCounter = 0;
  // These two are only kept for the server.
  int32_t PT1CardPackRandomIndex = 0;
  int32_t PT1CardCollectionRandomIndex = 0;
  bool isAPackOffered = false;
  // False for the level that follows one which was left with a pack in it.
  bool canOfferAPack = true;
  CollectionsCardPack pack{};
  std::vector<CollectionsSetsData> setsData{};
  int32_t predefinedPackIndex = 0;
  int64_t gameRoundId = 0;
  // It starts beyond every limit, so that a player's first pack of an event holds a new special card.
  int32_t packsWithoutNewSpecialCard = std::numeric_limits<int32_t>::max();
};

// For each kind of pack item, the balance up to which cards have been drawn. The inventory and the record are written
// one after the other, and this tells the next start that the game was ended between the two.
struct CollectionsDrawnPacksData : framework::IClientOnlyData {
  static void Describe(base::Describing<CollectionsDrawnPacksData>& type);

  // Empty until the balances have first been looked at.
  std::vector<int64_t> balances{};
};

struct DaradEvezsSpecialEventSettings : virtual base::Object {
  static void Describe(base::Describing<DaradEvezsSpecialEventSettings>& type);

  base::DateTime GetOfferEndTime() const { return base::DateTime::FromUnixSeconds(endTimestamp); }
  // Zero before the start: the settings may be from a date that was ahead.
  base::TimeSpan GetRemainingTime(const base::ITimeProvider& time) const {
    const bool hasBegun = startTimestamp <= time.GetUnixTimeInSeconds();
    return hasBegun ? GetOfferEndTime() - time.UtcNow() : base::TimeSpan::Zero();
  }
  bool HasRemainingTime(const base::ITimeProvider& time) const { return GetRemainingTime(time).ticks > 0; }

  bool enabled = false;
  // An ExpiredAction.
  int32_t onExpiredAction = 0;
  int32_t specialEventId = 0;
  int32_t packsUntilGuaranteedNewSpecialCard = 0;
  // For each card of a pack, from 0 to 1.
  float specialCardChance = 0;
  int32_t activityId = 0;
  // In Unix seconds.
  int64_t startTimestamp = 0;
  int64_t endTimestamp = 0;
};

}  // namespace crown_cards

SETTINGS_GETTER(DaradEvezsSpecialEvent, crown_cards::DaradEvezsSpecialEventSettings)
