/*
 * Describes the team and friend records and bounds the event score. The stage record reaches its
 * rewards through two lists, first the stages and then the shared reward type.
 */
#include "player_data/api/sections/team_sections.h"

#include "base/believable.h"
#include "base/type.h"

namespace player_data {

DESCRIBE(BubbleGumPlayerDataDto) {
  type.FIELD(coreUserId).FIELD(eventId).FIELD(guildId).FIELD(score).FIELD(lastActive).FIELD(claimedMilestones);
  type.FIELD(finishRewardsClaimedEventIds);
}
// Takes 0 to 2,147,483,647, so a negative score is outside the range. The member is named as text
// and must be renamed here too.
LIMITS(BubbleGumPlayerDataDto, {"score", 0, INT32_MAX});

DESCRIBE(FriendOMeterSingleStageDataDto) {
  type.FIELD(claimedStage).FIELD(rewardsStage);
}

DESCRIBE(FriendOMeterStageDataDto) {
  type.FIELD(id).FIELD(isEventCompletedShown).FIELD(stagesData);
}

DESCRIBE(TeamGlobalUserDataDto) {
  type.FIELD(lastCoinRequestServerDateTime).FIELD(lastCoinRequestClientDateTime);
}

DESCRIBE(TeamLocalUserDataDto) {
  type.FIELD(guildId).FIELD(claimedActivities).FIELD(teamFeedLastSeenActivityId);
}

}  // namespace player_data
