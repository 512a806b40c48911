/*
 * Lists the members of the player record for code that handles it through its description. The
 * list follows the header's order and has all of its sections, so the two can be compared side by
 * side. The members inside a section are left to that section's own type.
 */
#include "player_data/api/all_player_data_dto.h"

#include "base/type.h"

namespace player_data {

// A section added to the header has to be listed here as well, or the description does not know
// it.
DESCRIBE(AllPlayerDataDto) {
  // Splitting the chain into statements is only layout, as each one goes on with the same type.
  type.FIELD(dailyLoginCalendarPlayerDataDto).FIELD(playerAreaProgressDataDto).FIELD(playerCustomizationDataDto);
  type.FIELD(playerFtueDataDto).FIELD(playerLevelProgressionDataDto).FIELD(playerTutorialDataDto);
  type.FIELD(questPlayerDataDto).FIELD(collectionsUserDataDto).FIELD(starTournamentUserDataDto);
  type.FIELD(onFireUserDataDto).FIELD(episodeRaceTournamentUserDataDto).FIELD(episodeRaceEventUserDataDto);
  type.FIELD(piggyBankPlayerDataDto).FIELD(seasonPassUserDataDto).FIELD(tugOfWarPlayerDataDto);
  type.FIELD(endOfContentUserDataDto).FIELD(endOfContentLevelProgressionDataDto).FIELD(diggingPlayerDataDto);
  type.FIELD(preRegistrationDto).FIELD(rateUsDataDto).FIELD(bubbleGumPlayerDataDtoList);
  type.FIELD(friendOMeterStageDataDto).FIELD(episodeChaseUserDataDto).FIELD(diceRollDataDto).FIELD(betupDataDto);
  type.FIELD(coinRefillUserDataDto).FIELD(vuDaZuzuroUserDataDto).FIELD(teamGlobalUserDataDto);
  type.FIELD(teamLocalUserDataDtoList).FIELD(globeTrottingUserDataDto).FIELD(cascadingOfferDataDto);
  type.FIELD(catchTheTrollUserDataDto).FIELD(deredIrUravediDataDto).FIELD(starTournamentUserStatsDto);
  type.FIELD(leaguesTournamentUserDataDto).FIELD(ravuriroTournamentUserDataDto).FIELD(stickerCollectionDataDto);
  type.FIELD(calendarOfferDataDto).FIELD(genericOfferDataDto).FIELD(dailyTasksUserDataDto).FIELD(zuradiZorodDataDto);
  type.FIELD(treatTrailUserDataDto).FIELD(googlePlayGamesAchievementsDataDto).FIELD(freeRecoveryBundleDataDto);
}

}  // namespace player_data
