/*
 * Turns the chase's saved record into its server form and back, and answers what a chase counts:
 * levels in the main progression, rounds after it. The service stores its lasting state in
 * EpisodeChaseUserData, and LevelDisplayOrdinal and WeekOfTheRounds give the numbers that this
 * state is measured against.
 */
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
  auto section = player_data::SameMembers<Dto>(data);
  // Dates travel as Unix milliseconds, so they are converted by hand both here and in FromDto; a
  // new date field needs a line in each.
  section.joinedTournamentStartDate = data.joinedTournamentStartDate.Value().ToUnixMilliseconds();
  section.joinedTournamentEndDate = data.joinedTournamentEndDate.Value().ToUnixMilliseconds();
  section.playerFinishedTournamentDate = data.playerFinishedTournamentDate.Value().ToUnixMilliseconds();
  return section;
}

EpisodeChaseUserData FromDto(const Dto& section, EpisodeChaseUserData local) {
  auto data = player_data::SameMembers<EpisodeChaseUserData>(section);
  // The server does not hold the week, so it is kept from this device while the chase is the same.
  // For another chase it stays 0, which counts as unknown and not as a wrong week.
  if (local.joinedTournamentId == data.joinedTournamentId) data.weekOfTheRounds = local.weekOfTheRounds;
  data.joinedTournamentStartDate = DateTime::FromUnixMilliseconds(section.joinedTournamentStartDate);
  data.joinedTournamentEndDate = DateTime::FromUnixMilliseconds(section.joinedTournamentEndDate);
  data.playerFinishedTournamentDate = DateTime::FromUnixMilliseconds(section.playerFinishedTournamentDate);
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::episodeChaseUserDataDto, &ToDto, &FromDto);

}  // namespace

DESCRIBE(EpisodeChaseUserData) {
  type.FIELD(joinedEventId).FIELD(numChasesStarted).FIELD(joinedTournamentId).FIELD(startLevelOrdinal);
  type.FIELD(randomSeed).FIELD(joinedTournamentStartDate).FIELD(joinedTournamentEndDate);
  type.FIELD(joinedTournamentProgressionType).FIELD(playerHasFinishedTournament).FIELD(playerFinishedTournamentDate);
  type.FIELD(weekOfTheRounds);
}

DESCRIBE(EpisodeChasePopupUserData) {
  type.FIELD(participants);
}

DESCRIBE(ChaseResult) {
  type.FIELD(rank).FIELD(eventId).FIELD(chaseId);
}

int32_t LevelDisplayOrdinal(LevelProgressionType progression) {
  // Goes by the given progression and not by where the player is now, so a chase of levels is not
  // suddenly measured in rounds.
  if (progression == LevelProgressionType::Main) return Services::LevelProgression().LevelOrdinal();
  return Services::GetService<hud::IEndOfContentRounds>().CurrentRound();
}

int64_t WeekOfTheRounds(LevelProgressionType progression) {
  if (progression == LevelProgressionType::Main) return 0;
  return Services::GetService<hud::IEndOfContentRounds>().WeekOfTheRounds();
}

int32_t NumLevelsLeftInProgression() {
  const bool isInTheRounds = Services::CurrentLevelProgression().ProgressionType() != LevelProgressionType::Main;
  // Rounds do not run out, so there is room for a chase of whatever length. For levels, a last
  // index of 99 and a present one of 96 leave 3, too few for a chase of 5.
  if (isInTheRounds) return std::numeric_limits<int32_t>::max();
  return Settings::LevelProgression().MaxLevelIndex() - Services::CurrentLevelProgression().LevelIndex();
}

}  // namespace chase
