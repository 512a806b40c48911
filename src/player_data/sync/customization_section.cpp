/*
 * Ties the customization save to its field in the DTO of all player data, through a static object.
 */
#include "player_data/api/all_player_data_dto.h"
#include "player_data/records/player_records.h"
#include "player_data/sync/server_sections.h"

namespace player_data {
namespace {

const ServerSectionOf<PlayerCustomizationData> customization(&AllPlayerDataDto::playerCustomizationDataDto);

}  // namespace
}  // namespace player_data
