/*
 * Ties two parts of the server's player record to local data through objects built at static
 * initialization; for the level it supplies the conversions both ways and the comparison.
 */
#include "player_data/sync/server_sections.h"

#include "levels/ftue_service.h"
#include "levels/progression/level_progression_service.h"
#include "player_data/api/all_player_data_dto.h"

namespace levels {
namespace {

using namespace player_data;

std::optional<PlayerLevelProgressionDataDto> LevelToDto(const LevelProgressionData& data) {
  return PlayerLevelProgressionDataDto{data.LevelIndex};
}

LevelProgressionData LevelFromDto(const PlayerLevelProgressionDataDto& section, LevelProgressionData) {
  // The local value is ignored, and Check runs before the result is handed back, so a throw there
  // keeps the server's value out.
  const LevelProgressionData data{section.levelIndex};
  data.Check();
  return data;
}

bool IsHigher(const LevelProgressionData& local, const PlayerLevelProgressionDataDto& section) {
  // Equal levels don't count as higher.
  return local.LevelIndex > section.levelIndex;
}

const ServerSectionOf<PlayerFtueData> ftue(&AllPlayerDataDto::playerFtueDataDto);
const ServerSectionOf level(&AllPlayerDataDto::playerLevelProgressionDataDto, &LevelToDto, &LevelFromDto, &IsHigher);

}  // namespace
}  // namespace levels
