#include "features/chase/chase_records.h"

#include <limits>

#include "base/type.h"
#include "contracts/hud/destinations.h"
#include "features/chase/chase.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace chase {
namespace {

using base::DateTime;
using levels::LevelProgressionType;
using Dto = player_data::EpisodeChaseUserDataDto;

std::optional<Dto> ToDto(const EpisodeChaseUserData& data) {
  return Dto{.joinedEventId = data.joinedEventId.Value,
             .numChasesStarted = data.numChasesStarted,
             .joinedTournamentId = data.joinedTournamentId.Value,
             .startLevelOrdinal = data.startLevelOrdinal,
             .randomSeed = data.randomSeed.seed,
             .joinedTournamentStartDate = data.joinedTournamentStartDate.Value().ToUnixMilliseconds(),
             .joinedTournamentEndDate = data.joinedTournamentEndDate.Value().ToUnixMilliseconds(),
             .playerHasFinishedTournament = data.playerHasFinishedTournament,
             .playerFinishedTournamentDate = data.playerFinishedTournamentDate.Value().ToUnixMilliseconds(),
             .joinedTournamentProgressionType = static_cast<int32_t>(data.joinedTournamentProgressionType)};
}

EpisodeChaseUserData FromDto(const Dto& section, EpisodeChaseUserData /*local*/) {
  return {.joinedEventId = {section.joinedEventId},
          .numChasesStarted = section.numChasesStarted,
          .joinedTournamentId = {section.joinedTournamentId},
          .startLevelOrdinal = section.startLevelOrdinal,
          .randomSeed = {section.randomSeed},
          .joinedTournamentStartDate = DateTime::FromUnixMilliseconds(section.joinedTournamentStartDate),
          .joinedTournamentEndDate = DateTime::FromUnixMilliseconds(section.joinedTournamentEndDate),
          .joinedTournamentProgressionType = static_cast<LevelProgressionType>(section.joinedTournamentProgressionType),
          .playerHasFinishedTournament = section.playerHasFinishedTournament,
          .playerFinishedTournamentDate = DateTime::FromUnixMilliseconds(section.playerFinishedTournamentDate)};
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::episodeChaseUserDataDto, &ToDto, &FromDto);

}  // namespace

DESCRIBE(EpisodeChaseUserData) {
  type.FIELD(joinedEventId).FIELD(numChasesStarted).FIELD(joinedTournamentId).FIELD(startLevelOrdinal);
  type.FIELD(randomSeed).FIELD(joinedTournamentStartDate).FIELD(joinedTournamentEndDate);
  type.FIELD(joinedTournamentProgressionType).FIELD(playerHasFinishedTournament).FIELD(playerFinishedTournamentDate);
}

DESCRIBE(EpisodeChasePopupUserData) {
  type.FIELD(participants);
}

DESCRIBE(ChaseResult) {
  type.FIELD(rank).FIELD(eventId).FIELD(chaseId);
}

int32_t LevelDisplayOrdinal(LevelProgressionType progression) {
  if (progression == LevelProgressionType::Main) return Services::LevelProgression().LevelOrdinal();
  return Services::GetService<hud::IEndOfContentRounds>().CurrentRound();
}

int32_t NumLevelsLeftInProgression() {
  const bool isInTheRounds = Services::CurrentLevelProgression().ProgressionType() != LevelProgressionType::Main;
  if (isInTheRounds) return std::numeric_limits<int32_t>::max();
  return Settings::LevelProgression().MaxLevelIndex() - Services::CurrentLevelProgression().LevelIndex();
}

}  // namespace chase
