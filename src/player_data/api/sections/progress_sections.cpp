/*
 * Describes the progress records member by member, which is how the shared code learns what to
 * read and write for them. The bodies hold no conditions: whether a value is left out depends on
 * the member itself being absent. Changing a struct in the header calls for the same change in its
 * body here.
 */
#include "player_data/api/sections/progress_sections.h"

#include "base/type.h"

namespace player_data {

DESCRIBE(PlayerAreaProgressDataDto) {
  type.FIELD(areaIndex).FIELD(completedTasks);
}

DESCRIBE(PlayerCustomizationDataDto) {
  type.FIELD(name).FIELD(avatarId).FIELD(selectedCardBackId);
}

DESCRIBE(PlayerFtueDataDto) {
  type.FIELD(musicButtonClickedCount).FIELD(hasEgpBeenUsed).FIELD(hasSeenUndoContextualTutorial);
  type.FIELD(playerProfileButtonClicked);
}

DESCRIBE(PlayerLevelProgressionDataDto) {
  type.FIELD(levelIndex);
}

DESCRIBE(PlayerTutorialDataDto) {
  type.FIELD(completedTutorials).FIELD(freeNewCardsReceived).FIELD(postcardTutorialShownCount);
  type.FIELD(undoTutorialShownCount).FIELD(coinRewardTutorialShownCount).FIELD(oneTaskLeftPostcardTutorialShownCount);
  type.FIELD(missedHoldSlotTutorialShownCount).FIELD(lastDisplayedSeasonPassId);
}

DESCRIBE(EndOfContentLevelProgressionDataDto) {
  type.FIELD(levelIndex).FIELD(progressionCycle);
}

DESCRIBE(RateUsDataDto) {
  type.FIELD(state).FIELD(setAtMilliSeconds).FIELD(stateSetAtLevelOrdinal);
}

// The type has no members, so its description is empty. An events list can therefore tell only how
// many entries it has.
DESCRIBE(BetupEventDataDto) {}

DESCRIBE(BetupDataDto) {
  type.FIELD(index).FIELD(events).FIELD(unlockedTiers);
}

DESCRIBE(CoinRefillUserDataDto) {
  // The two times are nested timestamp records, so they bring in the description of
  // UnixTimestampDto, while the other two are plain values.
  type.FIELD(timerStarted).FIELD(timerStartTime).FIELD(lastCollectedTime).FIELD(startLevelOrdinal);
}

DESCRIBE(GooglePlayGamesAchievementsDataDto) {
  type.FIELD(consecutiveWins).FIELD(totalDiceRolled);
}

}  // namespace player_data
