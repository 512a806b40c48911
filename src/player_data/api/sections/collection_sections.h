/*
 * Holds two separate trees: CollectionsUserDataDto with its pack, sets and cards, and
 * StickerCollectionDataDto with its records, stickers and rewards. AllPlayerDataDto has one
 * section for each. Types stand before those that hold them, since a member needs its type
 * complete. Lists start present and empty, single parts absent.
 */
#pragma once
// The server record's sections for card sets and sticker albums.

#include "player_data/api/wire.h"

namespace player_data {

// The same type serves in a pack and in a set, so setIndex comes along even where a set already
// surrounds the card.
struct CollectionsCardsDataDto {
  static void Describe(base::Describing<CollectionsCardsDataDto>& type);

  int32_t setIndex = 0;
  int32_t positionIndex = 0;
  int32_t rarity = 0;
  bool isNew = false;
};

struct CollectionsCardPackDto {
  static void Describe(base::Describing<CollectionsCardPackDto>& type);

  int32_t rarity = 0;
  WireList<CollectionsCardsDataDto> cardsPack{std::in_place};
};

struct CollectionsSetsDataDto {
  static void Describe(base::Describing<CollectionsSetsDataDto>& type);

  int32_t totalCardsInCollection = 0;
  bool isNew = false;
  bool isRewardClaimed = false;
  WireList<CollectionsCardsDataDto> cardsData{std::in_place};
  int32_t expiredAction = 0;
};

struct CollectionsUserDataDto {
  static void Describe(base::Describing<CollectionsUserDataDto>& type);

  int32_t duplicatesCounter = 0;
  int32_t totalCollectedCounter = 0;
  int32_t collectedTargetCounter = 0;
  int32_t pt1CardPackRandomIndex = 0;
  int32_t pt1CardCollectionRandomIndex = 0;
  bool isAPackOffered = false;
  bool canOfferAPack = false;
  // Absent is not the same as a pack without cards: the first has no value at all, the second an
  // empty cardsPack.
  std::optional<CollectionsCardPackDto> pack{};
  WireList<CollectionsSetsDataDto> setsData{std::in_place};
  int32_t predefinedPackIndex = 0;
  int32_t packsWithoutNewSpecialCard = 0;
};

struct StickerDto {
  static void Describe(base::Describing<StickerDto>& type);

  base::OptionalText reference{};
  base::OptionalText status{};
  int64_t amount = 0;
};

// Used for capstones and for sets alike; only the list that an entry stands in tells which it is.
struct StickerRewardDto {
  static void Describe(base::Describing<StickerRewardDto>& type);

  int64_t id = 0;
  bool complete = false;
  std::optional<RewardDto> reward{};
};

struct StickerCollectionRecordDto {
  static void Describe(base::Describing<StickerCollectionRecordDto>& type);

  base::OptionalText id{};
  int64_t introTimestamp = 0;      // Unix seconds
  int64_t activatedTimestamp = 0;  // Unix seconds
  int64_t completedTimestamp = 0;  // Unix seconds
  // Text here, whereas ZuradiZorodRecordDto keeps its status as a number, so one cannot be copied
  // to the other without a conversion.
  base::OptionalText status{};     // A LiveopsStatus, by name
  WireList<StickerDto> stickers{std::in_place};
  WireList<StickerRewardDto> capstones{std::in_place};
  WireList<StickerRewardDto> sets{std::in_place};
};

struct StickerCollectionDataDto {
  static void Describe(base::Describing<StickerCollectionDataDto>& type);

  WireList<StickerCollectionRecordDto> records{std::in_place};
};

}  // namespace player_data
