/*
 * Holds the player's progress, profile, tutorial and achievement state as separate plain records.
 * They do not refer to one another, apart from the bet-up record, which lists its events. With the
 * defaults, counters are zero, flags are false and lists are present but empty, so a fresh record
 * is already usable. Nothing here checks a value, so code that fills a record must keep its
 * members consistent.
 */
#pragma once
// The server record's sections for the player's own way through the game.

#include "player_data/api/wire.h"

namespace player_data {

struct PlayerAreaProgressDataDto {
  static void Describe(base::Describing<PlayerAreaProgressDataDto>& type);

  int32_t areaIndex = 0;
  // Tasks are kept as text and not as numbers, and the list itself does not stop a task from
  // appearing twice.
  WireList<std::string> completedTasks{std::in_place};
};

struct PlayerCustomizationDataDto {
  static void Describe(base::Describing<PlayerCustomizationDataDto>& type);

  // Absent until set, so a player without a name can be told apart by testing the optional.
  base::OptionalText name{};
  int32_t avatarId = 0;
  int64_t selectedCardBackId = 0;
};

struct PlayerFtueDataDto {
  static void Describe(base::Describing<PlayerFtueDataDto>& type);

  int32_t musicButtonClickedCount = 0;
  bool hasEgpBeenUsed = false;
  bool hasSeenUndoContextualTutorial = false;
  bool playerProfileButtonClicked = false;
};

struct PlayerLevelProgressionDataDto {
  static void Describe(base::Describing<PlayerLevelProgressionDataDto>& type);

  int32_t levelIndex = 0;
};

struct PlayerTutorialDataDto {
  static void Describe(base::Describing<PlayerTutorialDataDto>& type);

  WireList<std::string> completedTutorials{std::in_place};
  bool freeNewCardsReceived = false;
  int32_t postcardTutorialShownCount = 0;
  int32_t undoTutorialShownCount = 0;
  int32_t coinRewardTutorialShownCount = 0;
  int32_t oneTaskLeftPostcardTutorialShownCount = 0;
  int32_t missedHoldSlotTutorialShownCount = 0;
  int64_t lastDisplayedSeasonPassId = 0;
};

struct EndOfContentLevelProgressionDataDto {
  static void Describe(base::Describing<EndOfContentLevelProgressionDataDto>& type);

  // Counted apart from the levelIndex of PlayerLevelProgressionDataDto, so an update to one record
  // leaves the other as it was.
  int32_t levelIndex = 0;
  int32_t progressionCycle = 0;
};

struct RateUsDataDto {
  static void Describe(base::Describing<RateUsDataDto>& type);

  int32_t state = 0;  // A RateUsState
  // Milliseconds need 64 bits: a Unix time of 1,700,000,000 seconds is 1,700,000,000,000 here, far
  // above what an int32_t can hold.
  int64_t setAtMilliSeconds = 0;
  int32_t stateSetAtLevelOrdinal = 0;
};

struct BetupEventDataDto {
  static void Describe(base::Describing<BetupEventDataDto>& type);
};

struct BetupDataDto {
  static void Describe(base::Describing<BetupDataDto>& type);

  int32_t index = 0;
  // Present but empty by default, so the member is still written as a list.
  WireList<BetupEventDataDto> events{std::in_place};  // We send none.
  int32_t unlockedTiers = 0;                          // We send 0.
};

struct CoinRefillUserDataDto {
  static void Describe(base::Describing<CoinRefillUserDataDto>& type);

  bool timerStarted = false;
  // Both times are optional beside a plain flag, and nothing in the type ties timerStarted to
  // them. Set them together, and test a time before reading it even when the flag is true.
  std::optional<UnixTimestampDto> timerStartTime{};
  std::optional<UnixTimestampDto> lastCollectedTime{};
  int32_t startLevelOrdinal = 0;
};

struct GooglePlayGamesAchievementsDataDto {
  static void Describe(base::Describing<GooglePlayGamesAchievementsDataDto>& type);

  int32_t consecutiveWins = 0;
  int32_t totalDiceRolled = 0;
};

}  // namespace player_data
