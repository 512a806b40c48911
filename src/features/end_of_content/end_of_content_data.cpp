#include "features/end_of_content/end_of_content_data.h"

#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace end_of_content {
namespace {

using namespace player_data;

std::optional<EndOfContentUserDataDto> TournamentToDto(const EndOfContentUserData& data) {
  return EndOfContentUserDataDto{.endOfContentTournamentStartSecond = data.endOfContentTournamentStartSecond,
                                 .endOfContentTournamentEndSecond = data.endOfContentTournamentEndSecond,
                                 .levelsWon = data.levelsWon,
                                 .hasSeenLevelsCompletedPopup = data.hasSeenLevelsCompletedPopup,
                                 .hasSeenStartPopup = data.hasSeenStartPopup,
                                 .randomSeed = data.randomSeed.seed,
                                 .crownsWon = data.crownsWon,
                                 .id = data.id,
                                 .rank = data.rank};
}

// Each win has brought a crown at the least, also in a record that doesn't say so.
EndOfContentUserData TournamentFromDto(const EndOfContentUserDataDto& section, EndOfContentUserData) {
  return {.id = section.id,
          .endOfContentTournamentStartSecond = section.endOfContentTournamentStartSecond,
          .endOfContentTournamentEndSecond = section.endOfContentTournamentEndSecond,
          .levelsWon = section.levelsWon,
          .crownsWon = std::max(section.crownsWon, section.levelsWon),
          .hasSeenLevelsCompletedPopup = section.hasSeenLevelsCompletedPopup,
          .hasSeenStartPopup = section.hasSeenStartPopup,
          .randomSeed = {section.randomSeed},
          .rank = section.rank};
}

bool IsTournamentAhead(const EndOfContentUserData& local, const EndOfContentUserDataDto& section) {
  return std::pair(local.id, local.crownsWon) > std::pair(section.id, section.crownsWon);
}

std::optional<StarTournamentUserStatsDto> StatsToDto(const StarTournamentUserStatsData& data) {
  return StarTournamentUserStatsDto{data.totalNumberOfCrowns, data.maxNumberOfCrowns, data.gotACrownOnLastTournament,
                                    data.highestRankedTournament, data.lastParticipationTimestampSeconds};
}

StarTournamentUserStatsData StatsFromDto(const StarTournamentUserStatsDto& section, StarTournamentUserStatsData) {
  return {section.totalNumberOfCrowns, section.maxNumberOfCrowns, section.gotACrownOnLastTournament,
          section.highestRankedTournament, section.lastParticipationTimestampSeconds};
}

std::optional<EndOfContentLevelProgressionDataDto> LevelToDto(const EndOfContentLevelProgressionData& data) {
  return EndOfContentLevelProgressionDataDto{data.LevelIndex, data.ProgressionCycle};
}

EndOfContentLevelProgressionData LevelFromDto(const EndOfContentLevelProgressionDataDto& section,
                                              EndOfContentLevelProgressionData) {
  return {section.levelIndex, section.progressionCycle};
}

bool IsLevelAhead(const EndOfContentLevelProgressionData& local, const EndOfContentLevelProgressionDataDto& section) {
  return std::pair(local.ProgressionCycle, local.LevelIndex) > std::pair(section.progressionCycle, section.levelIndex);
}

const ServerSectionOf tournament(&AllPlayerDataDto::endOfContentUserDataDto, &TournamentToDto, &TournamentFromDto,
                                 &IsTournamentAhead);
const ServerSectionOf stats(&AllPlayerDataDto::starTournamentUserStatsDto, &StatsToDto, &StatsFromDto);
const ServerSectionOf level(&AllPlayerDataDto::endOfContentLevelProgressionDataDto, &LevelToDto, &LevelFromDto,
                            &IsLevelAhead);

}  // namespace

DESCRIBE(EndOfContentUserData) {
  type.FIELD(id).FIELD(endOfContentTournamentStartSecond).FIELD(endOfContentTournamentEndSecond).FIELD(levelsWon);
  type.FIELD(crownsWon).FIELD(hasSeenLevelsCompletedPopup).FIELD(hasSeenStartPopup).FIELD(randomSeed).FIELD(rank);
}

DESCRIBE(StarTournamentUserStatsData) {
  type.FIELD(totalNumberOfCrowns).FIELD(maxNumberOfCrowns).FIELD(gotACrownOnLastTournament);
  type.FIELD(highestRankedTournament).FIELD(lastParticipationTimestampSeconds);
}

DESCRIBE(EndOfContentLevelProgressionData) {
  type.FIELD(LevelIndex).FIELD(ProgressionCycle);
}

}  // namespace end_of_content
