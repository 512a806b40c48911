/*
 * Models the login calendar, quests, daily tasks, treat trail and troll hunt as nested plain data.
 * The first three and the troll hunt keep lasting counters in an outer record and the current run
 * in an optional inner one, so the run can be missing without losing the counters. Units differ
 * between features: some times are in milliseconds and others in seconds, as the member names
 * tell. Inner types come first, since an optional or an in-place list needs a complete type.
 */
#pragma once
// The server record's sections for calendars, quests and tasks.

#include "player_data/api/wire.h"

namespace player_data {

// The numbers are written out because they are part of the data exchanged. Reordering the names is
// harmless, but renumbering changes what stored or received values mean.
ENUM(RewardCollectionStatusType, MISSED = 0, COLLECTED = 1);
ENUM(DailyTaskTierType, BASIC = 0, GOLD = 1);
ENUM(TaskType, LEVEL_BASED = 0, GAMEPLAY_ACTION = 1, CARD_INTERACTION = 2, ECONOMY_RESOURCE = 3);
// Numbered straight through across the task types, so a variant's number alone does not tell which
// TaskType it goes with.
ENUM(TaskVariantType, PLAY_LEVELS = 0, BEAT_LEVELS = 1, WIN_FIRST_TRY = 2, MAKE_STREAKS = 3, CARDS_REMAINING = 4,
     DRAW_CARDS_FROM_STOCKPILE = 5, CLEAR_CARDS_ALL_LEVELS = 6, CLEAR_RED_CARDS = 7, CLEAR_BLACK_CARDS = 8,
     EARN_COINS = 9, SPEND_COINS = 10, PLAY_WITH_PRE_GAME_BOOSTERS = 11, PLAY_WITH_BET_UP = 12);

struct DailyLoginCalendarCycleDataDto {
  static void Describe(base::Describing<DailyLoginCalendarCycleDataDto>& type);

  int64_t startTimeMs = 0;
  // One status for each entry, where a default-made entry is MISSED, the value 0. Growing the list
  // by resizing would therefore add missed days and not collected ones.
  WireList<RewardCollectionStatusType> collectionHistory{std::in_place};
  int32_t userLevelIndexAtCycleStart = 0;
};

struct DailyLoginCalendarPlayerDataDto {
  static void Describe(base::Describing<DailyLoginCalendarPlayerDataDto>& type);

  bool shouldUseFtueCalendar = false;
  // Absent when no cycle is running, so test it before use. The ordinal and the streak counters
  // below remain readable either way.
  std::optional<DailyLoginCalendarCycleDataDto> activeCycle{};
  int32_t cycleOrdinal = 0;
  int32_t streakCounter = 0;
  int32_t streakBest = 0;
};

struct QuestCycleDataDto {
  static void Describe(base::Describing<QuestCycleDataDto>& type);

  // In milliseconds, while the daily task cycle counts in seconds. Comparing the two needs a
  // factor of 1,000: 5,000 here equals 5 there.
  int64_t startTimeMs = 0;
  int32_t milestoneIndex = 0;
  int32_t amountCollected = 0;
  int32_t levelIndexAtQuestStart = 0;
  bool rewardGiven = false;
};

struct QuestPlayerDataDto {
  static void Describe(base::Describing<QuestPlayerDataDto>& type);

  int32_t cycleIndex = 0;
  std::optional<QuestCycleDataDto> activeCycle{};
};

struct TaskDeckDataDto {
  static void Describe(base::Describing<TaskDeckDataDto>& type);

  // Value-initialised to 0, which is LEVEL_BASED, and variant likewise to PLAY_LEVELS. An unfilled
  // deck thus looks like a real one, so both must be set on purpose.
  TaskType taskType{};
  TaskVariantType variant{};
  int32_t currentLevel = 0;
  int32_t cumulativeProgress = 0;
  // Stored beside the progress and the target, not derived from them, so code that changes either
  // has to keep this flag in step.
  bool isCompleted = false;
  int32_t resolvedTargetAmount = 0;
};

struct DailyTaskCycleDataDto {
  static void Describe(base::Describing<DailyTaskCycleDataDto>& type);

  int64_t startTimeSeconds = 0;
  int64_t endTimeSeconds = 0;
  DailyTaskTierType currentTier{};
  WireList<TaskDeckDataDto> decks{std::in_place};
  int32_t tokensCollected = 0;
  // Holds plain numbers and not flags, so a milestone counts as claimed by its presence, and a
  // duplicate is not prevented here.
  WireList<int32_t> claimedRewardMilestones{std::in_place};
  bool isEarlyGame = false;
};

struct DailyTasksUserDataDto {
  static void Describe(base::Describing<DailyTasksUserDataDto>& type);

  int32_t dayIndex = 0;
  std::optional<DailyTaskCycleDataDto> activeCycle{};
  // Lies outside the optional cycle, so it can be kept when activeCycle is replaced or cleared.
  WireList<TaskVariantType> previousDayVariants{std::in_place};
};

struct TreatTrailStepDataDto {
  static void Describe(base::Describing<TreatTrailStepDataDto>& type);

  int32_t cumulativeProgress = 0;
  // Claimed and completed are separate flags, so a step can be completed while its reward is still
  // unclaimed.
  bool isClaimed = false;
  bool isCompleted = false;
};

struct TreatTrailDayDataDto {
  static void Describe(base::Describing<TreatTrailDayDataDto>& type);

  WireList<TreatTrailStepDataDto> steps{std::in_place};
  int64_t unlockedTimestampSeconds = 0;
};

struct TreatTrailUserDataDto {
  static void Describe(base::Describing<TreatTrailUserDataDto>& type);

  int64_t startTimestampSeconds = 0;
  WireList<TreatTrailDayDataDto> dayData{std::in_place};
  int32_t tokensCollected = 0;
  WireList<int32_t> milestonesClaimed{std::in_place};
  bool featureCompleted = false;
  int32_t lastLoginDayIndex = 0;
  int32_t totalLoginDays = 0;
  int32_t lastKnownLevelOrdinal = 0;
};

struct CatchTheTrollHuntUserDataDto {
  static void Describe(base::Describing<CatchTheTrollHuntUserDataDto>& type);

  int64_t currentId = 0;
  // Read together with the next member, which holds what is left of it: a target of 10 with 4 left
  // means 6 are covered.
  int32_t targetDistance = 0;
  int32_t levelAtActivation = 0;  // In spite of its name, the distance that is left.
  int64_t activationDateTimeSeconds = 0;
  int64_t deactivationDateTimeSeconds = 0;
  bool hasSeenActivation = false;
  int32_t currentState = 0;  // A CatchTheTrollHuntState
};

struct CatchTheTrollUserDataDto {
  static void Describe(base::Describing<CatchTheTrollUserDataDto>& type);

  int64_t currentEventId = 0;
  bool hasPublishedEndedEvent = false;
  int32_t totalHunts = 0;
  // The event id, the ended flag and the hunt count stay in the outer record, so clearing the
  // current hunt does not lose them.
  std::optional<CatchTheTrollHuntUserDataDto> currentHuntUserData{};
};

}  // namespace player_data
