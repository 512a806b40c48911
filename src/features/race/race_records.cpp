/*
 * Binds the race's saved records to their stored field names and to the sections the server
 * receives, and holds the small methods that change or search them. The race section passes
 * through a converter on its way out, while the event section goes without one. The descriptions
 * drive reading and writing, so a member missing there isn't stored.
 */
#include "features/race/race_records.h"

#include "base/lists.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace race {
namespace {

using player_data::AllPlayerDataDto;
using player_data::ServerSectionOf;
using RaceDto = player_data::EpisodeRaceTournamentUserDataDto;

std::optional<RaceDto> RaceToDto(const EpisodeRaceTournamentUserData& data) {
  auto section = player_data::SameMembers<RaceDto>(data);
  // A fresh record has an empty phase; only the server's copy gets the name for it.
  if (data.tournamentPhase.empty()) section.tournamentPhase = data.notStartedPhase;
  return section;
}

const ServerSectionOf<EpisodeRaceEventUserData> eventSection(&AllPlayerDataDto::episodeRaceEventUserDataDto);
const ServerSectionOf raceSection(&AllPlayerDataDto::episodeRaceTournamentUserDataDto, &RaceToDto);

}  // namespace

DESCRIBE(EpisodeRaceEventUserData) {
  type.FIELD(eventState).FIELD(playerHasJoinedEvent).FIELD(tournamentWinsByTier).FIELD(eventId);
}

DESCRIBE(EpisodeRaceTournamentUserData) {
  type.FIELD(tournamentId).FIELD(tournamentStartSecond).FIELD(tournamentLengthSeconds).FIELD(tournamentPhase);
  type.FIELD(tier).FIELD(playerRank).FIELD(levelsWinStreak).FIELD(racesStarted).FIELD(randomSeed);
  type.FIELD(firstBotWinningSecond);
}

DESCRIBE(ShownParticipant) {
  type.FIELD(id).FIELD(name).FIELD(dataValue);
}

DESCRIBE(EpisodeRacePopupUserData) {
  type.FIELD(participants);
}

void EpisodeRaceEventUserData::IncrementTournamentWinByTier(int32_t tier) {
  const auto index = static_cast<size_t>(tier);
  // Grows, but never shrinks: a first win in tier 1 turns {} into {0, 1}. The tier must not be
  // negative.
  tournamentWinsByTier.resize(std::max(tournamentWinsByTier.size(), index + 1));
  ++tournamentWinsByTier[index];
}

int32_t ShownStandings::ValueOf(int64_t id) const {
  const ShownParticipant* shown = base::FindBy(participants, &ShownParticipant::id, id);
  return shown ? shown->dataValue : 0;
}

void ShownStandings::Set(const kit::Standings& standings) {
  // Whoever is missing from the new standings counts as a newcomer next time.
  participants.clear();
  for (const kit::TournamentParticipant& each : standings) participants.push_back({each.id, each.name, each.value});
}

}  // namespace race
