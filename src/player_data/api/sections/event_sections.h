/*
 * Holds the saved state of each event as a plain tree, whose outermost type is a section of
 * AllPlayerDataDto. Types stand before those that hold them, since a member needs its type
 * complete. Numbers start at zero, flags at false, lists empty and single parts absent, so a fresh
 * object holds no progress. Some events keep one state under an event id, others a list of
 * records. Times are in seconds or milliseconds depending on the event, so check the unit before
 * comparing two of them.
 */
#pragma once
// The server record's sections for timed events and their small games.

#include "player_data/api/wire.h"

namespace player_data {

struct OnFireUserDataDto {
  static void Describe(base::Describing<OnFireUserDataDto>& type);

  int32_t stage = 0;
  // Says which event the stage belongs to. Read together, the two keep a stage of one event from
  // being taken for another's.
  int64_t eventId = 0;
};

struct SeasonPassTierUserDataDto {
  static void Describe(base::Describing<SeasonPassTierUserDataDto>& type);

  int32_t tierId = 0;
  bool freeRewardClaimed = false;
  bool premiumRewardClaimed = false;
};

// A tier's goal and rewards; what the player has claimed stands apart, in
// SeasonPassTierUserDataDto.
struct SeasonPassTierSettingsDto {
  static void Describe(base::Describing<SeasonPassTierSettingsDto>& type);

  int32_t tier = 0;
  int32_t targetPoints = 0;
  WireList<SingleRewardDto> freeRewards{std::in_place};
  WireList<SingleRewardDto> premiumRewards{std::in_place};
};

struct SeasonPassSeasonSettingsDto {
  static void Describe(base::Describing<SeasonPassSeasonSettingsDto>& type);

  WireList<SeasonPassTierSettingsDto> tiers{std::in_place};
};

struct SeasonPassSeasonUserDataDto {
  static void Describe(base::Describing<SeasonPassSeasonUserDataDto>& type);

  int64_t seasonId = 0;
  bool premiumPass = false;
  int32_t points = 0;
  int32_t bonusPoints = 0;
  int32_t playerLevelOrdinalAtSeasonStart = 0;
  WireList<SeasonPassTierUserDataDto> tiersUserData{std::in_place};
  // A season may be there without its settings, so check this before looking up targets or
  // rewards.
  std::optional<SeasonPassSeasonSettingsDto> seasonSettings{};
};

struct SeasonPassUserDataDto {
  static void Describe(base::Describing<SeasonPassUserDataDto>& type);

  // Both seasons have the same type, so one can move from this member to the next whole, with its
  // claims and settings.
  std::optional<SeasonPassSeasonUserDataDto> currentSeason{};
  std::optional<SeasonPassSeasonUserDataDto> previousSeason{};
};

struct DiggingCoordinatesDto {
  static void Describe(base::Describing<DiggingCoordinatesDto>& type);

  int32_t x = 0;
  int32_t y = 0;
};

struct DiggingChocolateTapProgressDto {
  static void Describe(base::Describing<DiggingChocolateTapProgressDto>& type);

  // Check it first: an entry may have a tap count and no place to apply it to.
  std::optional<DiggingCoordinatesDto> coordinates{};
  int32_t tapCount = 0;
};

struct DiggingHiddenRozazPositionDto {
  static void Describe(base::Describing<DiggingHiddenRozazPositionDto>& type);

  base::OptionalText hiddenRozazId{};
  // Only one corner is kept here; the extent is not part of the record.
  std::optional<DiggingCoordinatesDto> topLeftDiggingCoordinates{};
};

struct DiggingPlayerDataDto {
  static void Describe(base::Describing<DiggingPlayerDataDto>& type);

  int32_t currentStage = 0;
  int64_t currentEventId = 0;
  WireList<DiggingCoordinatesDto> coordinates{std::in_place};
  WireList<DiggingChocolateTapProgressDto> chocolateTapProgress{std::in_place};
  WireList<DiggingHiddenRozazPositionDto> diggingHiddenRozazPosition{std::in_place};
  // Divide by 1000 before comparing with the timestamps in seconds further down: 1700000000000
  // here is 1700000000 there.
  int64_t lastActive = 0;  // Unix milliseconds
};

struct DiceRollDataDto {
  static void Describe(base::Describing<DiceRollDataDto>& type);

  int32_t laps = 0;
  int32_t tile = 0;
  int32_t dices = 0;
  int64_t eventId = 0;
  int64_t lastActive = 0;  // Unix milliseconds
  bool rewardDoublerActive = false;
};

// Makes up a map written as a list. The type itself does not stop a key from coming twice, so
// whoever fills the list has to keep the keys apart.
struct VuDaZuzuroPairDto {
  static void Describe(base::Describing<VuDaZuzuroPairDto>& type);

  int32_t key = 0;
  int32_t value = 0;
};

struct VuDaZuzuroTierUserDataDto {
  static void Describe(base::Describing<VuDaZuzuroTierUserDataDto>& type);

  int32_t currentIndex = 0;
  int32_t currentMilestone = 0;
  WireList<VuDaZuzuroPairDto> currentCards{std::in_place};
};

struct VuDaZuzuroUserDataDto {
  static void Describe(base::Describing<VuDaZuzuroUserDataDto>& type);

  int64_t currentEventId = 0;
  std::optional<VuDaZuzuroTierUserDataDto> currentTierUserDataDto{};
  bool hasSeenStartPopup = false;
  bool hasSpentExtraChance = false;
  bool hasPublishedEndedEvent = false;
};

struct GlobeTrottingUserDataDto {
  static void Describe(base::Describing<GlobeTrottingUserDataDto>& type);

  int64_t eventId = 0;
  int32_t passports = 0;
  bool eventOngoing = false;
  // Holds the indexes themselves, not a flag for each place: with 0 and 2 claimed, the list is 0,
  // 2 and not true, false, true.
  WireList<int32_t> milestoneIndexesClaimed{std::in_place};
};

struct DeredIrUravediGameDataDto {
  static void Describe(base::Describing<DeredIrUravediGameDataDto>& type);

  int32_t gameID = 0;
  // Kept as a plain number, so it can also hold a value outside the enum; check it before
  // converting.
  int32_t gameType = 0;  // A DeredIrUravediGameType
  int32_t floorIndex = 0;
  int32_t trollIndex = 0;
  int32_t trollCount = 0;
  int32_t trollBribe = 0;
  bool isTrollScat = false;
  WireList<SingleRewardDto> rewards{std::in_place};
};

struct DeredIrUravediRecordDto {
  static void Describe(base::Describing<DeredIrUravediRecordDto>& type);

  std::optional<LiveOpsRecordDto> liveOpsRecord{};
  int32_t gameOrdinal = 0;
  // Optional, so that no time at all differs from a time of zero. The plain timestamps in
  // ZuradiZorodRecordDto start at 0 and cannot show that difference.
  std::optional<UnixTimestampDto> freeEntryTimestamp{};
  std::optional<UnixTimestampDto> displayedTimestamp{};
  std::optional<DeredIrUravediGameDataDto> data{};
};

// Where DiceRollDataDto has a single eventId, this keeps a list, so records of several events can
// stand side by side.
struct DeredIrUravediDataDto {
  static void Describe(base::Describing<DeredIrUravediDataDto>& type);

  WireList<DeredIrUravediRecordDto> records{std::in_place};
};

struct ZuradiZorodJigsawPuzzleRecordDto {
  static void Describe(base::Describing<ZuradiZorodJigsawPuzzleRecordDto>& type);

  int32_t puzzleIndex = 0;
  bool hasClaimedReward = false;
  // Bare flags without an index: a piece is known by its position alone, so dropping or reordering
  // entries would give its flag to another piece.
  WireList<bool> unlockedPieces{std::in_place};
};

struct ZuradiZorodRecordDto {
  static void Describe(base::Describing<ZuradiZorodRecordDto>& type);

  base::OptionalText id{};
  int64_t activatedTimestamp = 0;  // Unix seconds
  int64_t completedTimestamp = 0;  // Unix seconds
  int32_t status = 0;              // A LiveopsStatus
  bool hasSeenEventBeginsPopup = false;
  WireList<ZuradiZorodJigsawPuzzleRecordDto> records{std::in_place};
};

struct ZuradiZorodDataDto {
  static void Describe(base::Describing<ZuradiZorodDataDto>& type);

  WireList<ZuradiZorodRecordDto> records{std::in_place};
};

}  // namespace player_data
