/*
 * Describes the calendar, quest and task records, and puts limits on two progress counters. The
 * outer user records lead through their optional cycles and their lists to the inner ones, so one
 * walk from the top reaches the whole tree. The limits are declared apart from the descriptions
 * and name their member as text, so a renamed member has to be changed in both places.
 */
#include "player_data/api/sections/task_sections.h"

#include "base/believable.h"
#include "base/type.h"

namespace player_data {

DESCRIBE(DailyLoginCalendarCycleDataDto) {
  type.FIELD(startTimeMs).FIELD(collectionHistory).FIELD(userLevelIndexAtCycleStart);
}

DESCRIBE(DailyLoginCalendarPlayerDataDto) {
  type.FIELD(shouldUseFtueCalendar).FIELD(activeCycle).FIELD(cycleOrdinal).FIELD(streakCounter).FIELD(streakBest);
}

DESCRIBE(QuestCycleDataDto) {
  type.FIELD(startTimeMs).FIELD(milestoneIndex).FIELD(amountCollected).FIELD(levelIndexAtQuestStart);
  type.FIELD(rewardGiven);
}

DESCRIBE(QuestPlayerDataDto) {
  // When activeCycle is absent only cycleIndex is written, so the index outlives the cycle it
  // counts.
  type.FIELD(cycleIndex).FIELD(activeCycle);
}

DESCRIBE(TaskDeckDataDto) {
  type.FIELD(taskType).FIELD(variant).FIELD(currentLevel).FIELD(cumulativeProgress).FIELD(isCompleted);
  type.FIELD(resolvedTargetAmount);
}
// Allows 0 up to 2,147,483,647. That upper bound is the largest int32_t, so for the stored member
// it is the lower bound that matters, ruling out a value such as -1.
LIMITS(TaskDeckDataDto, {"cumulativeProgress", 0, INT32_MAX});

DESCRIBE(DailyTaskCycleDataDto) {
  type.FIELD(startTimeSeconds).FIELD(endTimeSeconds).FIELD(currentTier).FIELD(decks).FIELD(tokensCollected);
  type.FIELD(claimedRewardMilestones).FIELD(isEarlyGame);
}

DESCRIBE(DailyTasksUserDataDto) {
  type.FIELD(dayIndex).FIELD(activeCycle).FIELD(previousDayVariants);
}

DESCRIBE(TreatTrailStepDataDto) {
  type.FIELD(cumulativeProgress).FIELD(isClaimed).FIELD(isCompleted);
}
// Same range as for a task deck, but set separately, because limits belong to a single type and
// are not shared through an equal member name.
LIMITS(TreatTrailStepDataDto, {"cumulativeProgress", 0, INT32_MAX});

DESCRIBE(TreatTrailDayDataDto) {
  type.FIELD(steps).FIELD(unlockedTimestampSeconds);
}

DESCRIBE(TreatTrailUserDataDto) {
  // The steps are two levels down: dayData lists the days, and each day lists its own steps.
  type.FIELD(startTimestampSeconds).FIELD(dayData).FIELD(tokensCollected).FIELD(milestonesClaimed);
  type.FIELD(featureCompleted).FIELD(lastLoginDayIndex).FIELD(totalLoginDays).FIELD(lastKnownLevelOrdinal);
}

DESCRIBE(CatchTheTrollHuntUserDataDto) {
  type.FIELD(currentId).FIELD(targetDistance).FIELD(levelAtActivation).FIELD(activationDateTimeSeconds);
  type.FIELD(deactivationDateTimeSeconds).FIELD(hasSeenActivation).FIELD(currentState);
}

DESCRIBE(CatchTheTrollUserDataDto) {
  type.FIELD(currentEventId).FIELD(hasPublishedEndedEvent).FIELD(totalHunts).FIELD(currentHuntUserData);
}

}  // namespace player_data
