#include "features/race/race_records.h"

#include "base/lists.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace race {
namespace {

using player_data::AllPlayerDataDto;
using EventDto = player_data::EpisodeRaceEventUserDataDto;
using RaceDto = player_data::EpisodeRaceTournamentUserDataDto;

std::optional<EventDto> EventToDto(const EpisodeRaceEventUserData& data) {
  return EventDto{.eventState = static_cast<player_data::EpisodeRaceEventStateType>(data.eventState),
                  .playerHasJoinedEvent = data.playerHasJoinedEvent,
                  .tournamentWinsByTier = data.tournamentWinsByTier,
                  .eventId = data.eventId.Value};
}

EpisodeRaceEventUserData EventFromDto(const EventDto& section, EpisodeRaceEventUserData /*local*/) {
  return {.eventState = static_cast<EpisodeRaceEventState>(section.eventState),
          .playerHasJoinedEvent = section.playerHasJoinedEvent,
          .tournamentWinsByTier = section.tournamentWinsByTier.value_or(std::vector<int32_t>()),
          .eventId = {section.eventId}};
}

std::optional<RaceDto> RaceToDto(const EpisodeRaceTournamentUserData& data) {
  return RaceDto{.tournamentId = data.tournamentId,
                 .tournamentStartSecond = data.tournamentStartSecond,
                 .tournamentLengthSeconds = data.tournamentLengthSeconds,
                 .tournamentPhase = data.tournamentPhase.empty() ? data.notStartedPhase : data.tournamentPhase,
                 .tier = data.tier,
                 .playerRank = data.playerRank,
                 .levelsWinStreak = data.levelsWinStreak,
                 .racesStarted = data.racesStarted,
                 .randomSeed = data.randomSeed.seed,
                 .firstBotWinningSecond = data.firstBotWinningSecond};
}

EpisodeRaceTournamentUserData RaceFromDto(const RaceDto& section, EpisodeRaceTournamentUserData /*local*/) {
  return {.tournamentId = section.tournamentId,
          .tournamentStartSecond = section.tournamentStartSecond,
          .tournamentLengthSeconds = section.tournamentLengthSeconds,
          .tournamentPhase = section.tournamentPhase.value_or(""),
          .tier = section.tier,
          .playerRank = section.playerRank,
          .levelsWinStreak = section.levelsWinStreak,
          .racesStarted = section.racesStarted,
          .randomSeed = {section.randomSeed},
          .firstBotWinningSecond = section.firstBotWinningSecond};
}

const player_data::ServerSectionOf eventSection(&AllPlayerDataDto::episodeRaceEventUserDataDto, &EventToDto,
                                                &EventFromDto);
const player_data::ServerSectionOf raceSection(&AllPlayerDataDto::episodeRaceTournamentUserDataDto, &RaceToDto,
                                               &RaceFromDto);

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
  tournamentWinsByTier.resize(std::max(tournamentWinsByTier.size(), index + 1));
  ++tournamentWinsByTier[index];
}

int32_t ShownStandings::ValueOf(int64_t id) const {
  const ShownParticipant* shown = base::FindBy(participants, &ShownParticipant::id, id);
  return shown ? shown->dataValue : 0;
}

void ShownStandings::Set(const kit::Standings& standings) {
  participants.clear();
  for (const kit::TournamentParticipant& each : standings) participants.push_back({each.id, each.name, each.value});
}

}  // namespace race
