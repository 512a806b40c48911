/*
 * Ties the three saved records to their sections in the server's data and describes their fields.
 * The tournament is converted on both ways, because wins and crowns can differ. For the tournament
 * and the level, a comparison tells whether the device is further than the server.
 */
#include "features/end_of_content/end_of_content_data.h"

#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace end_of_content {
namespace {

using namespace player_data;

// A round that was won after the end brought no crown, and must not bring one on its way back.
std::optional<EndOfContentUserDataDto> TournamentToDto(const EndOfContentUserData& data) {
  auto section = SameMembers<EndOfContentUserDataDto>(data);
  // Five wins with four crowns go out as four, since the way back raises the crowns to the number
  // of wins.
  section.levelsWon = std::min(data.levelsWon, data.crownsWon);
  return section;
}

// Each win has brought a crown at the least, also in a record that doesn't say so.
EndOfContentUserData TournamentFromDto(const EndOfContentUserDataDto& section, EndOfContentUserData local) {
  auto data = SameMembers<EndOfContentUserData>(section);
  data.crownsWon = std::max(data.crownsWon, data.levelsWon);
  // Within the same tournament the device keeps what the section lacks: its paid rank, and wins
  // that were cut off on the way out. For another tournament these would be wrong.
  if (local.id == data.id) {
    data.paidRank = local.paidRank;
    data.levelsWon = std::max(data.levelsWon, local.levelsWon);
  }
  return data;
}

bool IsTournamentAhead(const EndOfContentUserData& local, const EndOfContentUserDataDto& section) {
  // The id counts first: a later tournament with no crowns is ahead of an earlier one with fifty.
  return std::pair(local.id, local.crownsWon) > std::pair(section.id, section.crownsWon);
}

bool IsLevelAhead(const EndOfContentLevelProgressionData& local, const EndOfContentLevelProgressionDataDto& section) {
  // The cycle counts first, so index 0 in cycle 1 is ahead of index 40 in cycle 0.
  return std::pair(local.ProgressionCycle, local.LevelIndex) > std::pair(section.progressionCycle, section.levelIndex);
}

const ServerSectionOf tournament(&AllPlayerDataDto::endOfContentUserDataDto, &TournamentToDto, &TournamentFromDto,
                                 &IsTournamentAhead);
// No comparison is given, as the device never works these numbers out itself.
const ServerSectionOf<StarTournamentUserStatsData> stats(&AllPlayerDataDto::starTournamentUserStatsDto);
const ServerSectionOf<EndOfContentLevelProgressionData> level(&AllPlayerDataDto::endOfContentLevelProgressionDataDto,
                                                              &IsLevelAhead);

}  // namespace

DESCRIBE(EndOfContentUserData) {
  type.FIELD(id).FIELD(endOfContentTournamentStartSecond).FIELD(endOfContentTournamentEndSecond).FIELD(levelsWon);
  type.FIELD(crownsWon).FIELD(hasSeenLevelsCompletedPopup).FIELD(hasSeenStartPopup).FIELD(randomSeed).FIELD(rank);
  type.FIELD(paidRank);
}

DESCRIBE(StarTournamentUserStatsData) {
  type.FIELD(totalNumberOfCrowns).FIELD(maxNumberOfCrowns).FIELD(gotACrownOnLastTournament);
  type.FIELD(highestRankedTournament).FIELD(lastParticipationTimestampSeconds);
}

DESCRIBE(EndOfContentLevelProgressionData) {
  type.FIELD(LevelIndex).FIELD(ProgressionCycle);
}

}  // namespace end_of_content
