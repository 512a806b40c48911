/*
 * Lists the members of the event types for code that handles them through their descriptions. An
 * event's inner types come first and its section of AllPlayerDataDto last, and each list follows
 * the header's order. A new member has to be added in both places, or the description stays
 * without it.
 */
#include "player_data/api/sections/event_sections.h"

#include "base/type.h"

namespace player_data {

DESCRIBE(OnFireUserDataDto) {
  type.FIELD(stage).FIELD(eventId);
}

DESCRIBE(SeasonPassTierUserDataDto) {
  type.FIELD(tierId).FIELD(freeRewardClaimed).FIELD(premiumRewardClaimed);
}

DESCRIBE(SeasonPassTierSettingsDto) {
  type.FIELD(tier).FIELD(targetPoints).FIELD(freeRewards).FIELD(premiumRewards);
}

DESCRIBE(SeasonPassSeasonSettingsDto) {
  type.FIELD(tiers);
}

// Both the player's part and the season's settings are listed, so a season described this way can
// carry its own targets and rewards.
DESCRIBE(SeasonPassSeasonUserDataDto) {
  type.FIELD(seasonId).FIELD(premiumPass).FIELD(points).FIELD(bonusPoints).FIELD(playerLevelOrdinalAtSeasonStart);
  type.FIELD(tiersUserData).FIELD(seasonSettings);
}

DESCRIBE(SeasonPassUserDataDto) {
  type.FIELD(currentSeason).FIELD(previousSeason);
}

DESCRIBE(DiggingCoordinatesDto) {
  type.FIELD(x).FIELD(y);
}

DESCRIBE(DiggingChocolateTapProgressDto) {
  type.FIELD(coordinates).FIELD(tapCount);
}

DESCRIBE(DiggingHiddenRozazPositionDto) {
  type.FIELD(hiddenRozazId).FIELD(topLeftDiggingCoordinates);
}

DESCRIBE(DiggingPlayerDataDto) {
  type.FIELD(currentStage).FIELD(currentEventId).FIELD(coordinates).FIELD(chocolateTapProgress);
  type.FIELD(diggingHiddenRozazPosition).FIELD(lastActive);
}

DESCRIBE(DiceRollDataDto) {
  type.FIELD(laps).FIELD(tile).FIELD(dices).FIELD(eventId).FIELD(lastActive).FIELD(rewardDoublerActive);
}

// A pair is described as an object with two members, which makes currentCards a list of such
// objects and not a map.
DESCRIBE(VuDaZuzuroPairDto) {
  type.FIELD(key).FIELD(value);
}

DESCRIBE(VuDaZuzuroTierUserDataDto) {
  type.FIELD(currentIndex).FIELD(currentMilestone).FIELD(currentCards);
}

DESCRIBE(VuDaZuzuroUserDataDto) {
  type.FIELD(currentEventId).FIELD(currentTierUserDataDto).FIELD(hasSeenStartPopup).FIELD(hasSpentExtraChance);
  type.FIELD(hasPublishedEndedEvent);
}

DESCRIBE(GlobeTrottingUserDataDto) {
  type.FIELD(eventId).FIELD(passports).FIELD(eventOngoing).FIELD(milestoneIndexesClaimed);
}

DESCRIBE(DeredIrUravediGameDataDto) {
  type.FIELD(gameID).FIELD(gameType).FIELD(floorIndex).FIELD(trollIndex).FIELD(trollCount).FIELD(trollBribe);
  type.FIELD(isTrollScat).FIELD(rewards);
}

// Keeps liveOpsRecord as one nested member, where ZuradiZorodRecordDto lists its timestamps and
// status directly.
DESCRIBE(DeredIrUravediRecordDto) {
  type.FIELD(liveOpsRecord).FIELD(gameOrdinal).FIELD(freeEntryTimestamp).FIELD(displayedTimestamp).FIELD(data);
}

DESCRIBE(DeredIrUravediDataDto) {
  type.FIELD(records);
}

DESCRIBE(ZuradiZorodJigsawPuzzleRecordDto) {
  type.FIELD(puzzleIndex).FIELD(hasClaimedReward).FIELD(unlockedPieces);
}

DESCRIBE(ZuradiZorodRecordDto) {
  type.FIELD(id).FIELD(activatedTimestamp).FIELD(completedTimestamp).FIELD(status).FIELD(hasSeenEventBeginsPopup);
  // These records are the puzzles of one event; the records of ZuradiZorodDataDto below are one
  // level further out.
  type.FIELD(records);
}

DESCRIBE(ZuradiZorodDataDto) {
  type.FIELD(records);
}

}  // namespace player_data
