/*
 * Gathers the sections of the other headers into one record, used both for reading a player's data
 * and for sending changes. A single section starts as an absent optional, while the two lists
 * start present and empty, so a fresh record holds no data. A sender fills in just the sections to
 * change and passes the record to UpdateAllPlayerDataIgnoringNulls; GetAllPlayerData brings back
 * the same type, itself optional.
 */
#pragma once
// All that the game server keeps of a player, a section for each saved record. In a send, a section that is absent or
// an empty list stays as the server has it.

#include "player_data/api/sections/collection_sections.h"
#include "player_data/api/sections/event_sections.h"
#include "player_data/api/sections/offer_sections.h"
#include "player_data/api/sections/progress_sections.h"
#include "player_data/api/sections/task_sections.h"
#include "player_data/api/sections/team_sections.h"
#include "player_data/api/sections/tournament_sections.h"

namespace player_data {

// Reading a section needs a check first, for having the record does not mean that the section is
// there. As an empty list counts as unchanged in a send, a list cannot be cleared by sending it
// empty.
struct AllPlayerDataDto {
  static void Describe(base::Describing<AllPlayerDataDto>& type);

  std::optional<DailyLoginCalendarPlayerDataDto> dailyLoginCalendarPlayerDataDto{};
  std::optional<PlayerAreaProgressDataDto> playerAreaProgressDataDto{};
  // This type, EndOfContentUserDataDto and StarTournamentUserStatsDto also stand in
  // PlayerProfileDto, so a change to one of them reaches the profiles too.
  std::optional<PlayerCustomizationDataDto> playerCustomizationDataDto{};
  std::optional<PlayerFtueDataDto> playerFtueDataDto{};
  std::optional<PlayerLevelProgressionDataDto> playerLevelProgressionDataDto{};
  std::optional<PlayerTutorialDataDto> playerTutorialDataDto{};
  std::optional<QuestPlayerDataDto> questPlayerDataDto{};
  std::optional<CollectionsUserDataDto> collectionsUserDataDto{};
  std::optional<StarTournamentUserDataDto> starTournamentUserDataDto{};
  std::optional<OnFireUserDataDto> onFireUserDataDto{};
  std::optional<EpisodeRaceTournamentUserDataDto> episodeRaceTournamentUserDataDto{};
  std::optional<EpisodeRaceEventUserDataDto> episodeRaceEventUserDataDto{};
  std::optional<PiggyBankPlayerDataDto> piggyBankPlayerDataDto{};
  std::optional<SeasonPassUserDataDto> seasonPassUserDataDto{};
  std::optional<TugOfWarPlayerDataDto> tugOfWarPlayerDataDto{};
  std::optional<EndOfContentUserDataDto> endOfContentUserDataDto{};
  std::optional<EndOfContentLevelProgressionDataDto> endOfContentLevelProgressionDataDto{};
  std::optional<DiggingPlayerDataDto> diggingPlayerDataDto{};
  std::optional<PreRegistrationDto> preRegistrationDto{};
  std::optional<RateUsDataDto> rateUsDataDto{};
  // A list rather than a single section, so several entries can be kept side by side.
  // std::in_place makes it present from the start, unlike the optionals around it.
  WireList<BubbleGumPlayerDataDto> bubbleGumPlayerDataDtoList{std::in_place};
  std::optional<FriendOMeterStageDataDto> friendOMeterStageDataDto{};
  std::optional<EpisodeChaseUserDataDto> episodeChaseUserDataDto{};
  std::optional<DiceRollDataDto> diceRollDataDto{};
  std::optional<BetupDataDto> betupDataDto{};
  std::optional<CoinRefillUserDataDto> coinRefillUserDataDto{};
  std::optional<VuDaZuzuroUserDataDto> vuDaZuzuroUserDataDto{};
  std::optional<TeamGlobalUserDataDto> teamGlobalUserDataDto{};
  // Unlike teamGlobalUserDataDto above, this can hold several entries, or none.
  WireList<TeamLocalUserDataDto> teamLocalUserDataDtoList{std::in_place};
  std::optional<GlobeTrottingUserDataDto> globeTrottingUserDataDto{};
  std::optional<CascadingOfferDataDto> cascadingOfferDataDto{};
  std::optional<CatchTheTrollUserDataDto> catchTheTrollUserDataDto{};
  std::optional<DeredIrUravediDataDto> deredIrUravediDataDto{};
  std::optional<StarTournamentUserStatsDto> starTournamentUserStatsDto{};
  std::optional<LeaguesTournamentUserDataDto> leaguesTournamentUserDataDto{};
  std::optional<RavuriroTournamentUserDataDto> ravuriroTournamentUserDataDto{};
  std::optional<StickerCollectionDataDto> stickerCollectionDataDto{};
  std::optional<CalendarOfferDataDto> calendarOfferDataDto{};
  std::optional<GenericOfferDataDto> genericOfferDataDto{};
  std::optional<DailyTasksUserDataDto> dailyTasksUserDataDto{};
  std::optional<ZuradiZorodDataDto> zuradiZorodDataDto{};
  std::optional<TreatTrailUserDataDto> treatTrailUserDataDto{};
  std::optional<GooglePlayGamesAchievementsDataDto> googlePlayGamesAchievementsDataDto{};
  std::optional<FreeRecoveryBundleDataDto> freeRecoveryBundleDataDto{};
};

}  // namespace player_data
