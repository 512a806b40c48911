/*
 * Carries the player's offer state as plain data, with no logic of its own. Other code fills or
 * reads the members, and Describe tells the shared describing code which ones there are. List
 * members start out present but empty, while optional timestamps start out absent, and that
 * difference shows on the wire. Element types stand above the records that list them, because the
 * lists are built in place and need complete types.
 */
#pragma once
// The server record's sections for offers and gifts.

#include "player_data/api/wire.h"

namespace player_data {

struct PiggyBankPlayerDataDto {
  static void Describe(base::Describing<PiggyBankPlayerDataDto>& type);

  int32_t currentCoins = 0;
  int32_t offeredCoins = 0;
  int32_t destroyedInLevel = 0;
  int32_t capReachedInLevel = 0;
  int32_t didntBuyTimes = 0;
  int32_t popupCount = 0;
  int64_t lastOfferedTimestampSeconds = 0;
  int32_t lastUnlockedAtLevel = 0;
};

struct PreRegistrationRewardDto {
  static void Describe(base::Describing<PreRegistrationRewardDto>& type);

  int64_t itemTypeId = 0;
  int32_t unlockLevel = 0;
};

struct PreRegistrationDto {
  static void Describe(base::Describing<PreRegistrationDto>& type);

  bool hasPreReg = false;
  // Being present from the start, this is written even when there are no rewards. It can be absent
  // after reading an answer that left it out, so test it before dereferencing.
  WireList<PreRegistrationRewardDto> rewards{std::in_place};
};

struct CascadingOfferRecordDto {
  static void Describe(base::Describing<CascadingOfferRecordDto>& type);

  base::OptionalText id{};
  // Absent is distinct from a time of 0 here, and a present value is a nested record with its own
  // seconds member.
  std::optional<UnixTimestampDto> activatedTimestamp{};
  std::optional<UnixTimestampDto> completedTimestamp{};
  int32_t status = 0;  // A LiveopsStatus
  int32_t index = 0;
  std::optional<UnixTimestampDto> displayedTimestamp{};
};

struct CascadingOfferDataDto {
  static void Describe(base::Describing<CascadingOfferDataDto>& type);

  WireList<CascadingOfferRecordDto> records{std::in_place};
};

struct CalendarOfferRecordDto {
  static void Describe(base::Describing<CalendarOfferRecordDto>& type);

  base::OptionalText id{};
  // A bare number, unlike the nested timestamp of the cascading record, so a value left out and a
  // value of 0 read alike.
  int64_t activatedTimestamp = 0;  // Unix seconds
  int64_t completedTimestamp = 0;  // Unix seconds
  int32_t status = 0;              // A LiveopsStatus
};

struct CalendarOfferDataDto {
  static void Describe(base::Describing<CalendarOfferDataDto>& type);

  WireList<CalendarOfferRecordDto> records{std::in_place};
};

struct GenericOfferRecordDto {
  static void Describe(base::Describing<GenericOfferRecordDto>& type);

  base::OptionalText id{};
  int32_t ordinal = 0;
  WireList<std::string> purchases{std::in_place};
  int64_t triggeredTimestamp = 0;  // Unix seconds
  int64_t displayedTimestamp = 0;  // Unix seconds
  int64_t completedTimestamp = 0;  // Unix seconds
  int32_t status = 0;              // An OfferStatus
};

struct GenericOfferDataDto {
  static void Describe(base::Describing<GenericOfferDataDto>& type);

  WireList<GenericOfferRecordDto> records{std::in_place};
};

struct FreeRecoveryBundleDataDto {
  static void Describe(base::Describing<FreeRecoveryBundleDataDto>& type);

  base::OptionalText pendingOfferId{};
  int32_t lossesAfterPurchase = 0;
  int64_t purchaseTimestamp = 0;     // Unix seconds
  int64_t cooldownEndTimestamp = 0;  // Unix seconds
  bool grantPending = false;
};

}  // namespace player_data
