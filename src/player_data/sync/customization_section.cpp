#include "player_data/api/all_player_data_dto.h"
#include "player_data/records/player_records.h"
#include "player_data/sync/server_sections.h"

namespace player_data {
namespace {

std::optional<PlayerCustomizationDataDto> ToDto(const PlayerCustomizationData& data) {
  return PlayerCustomizationDataDto{data.Name, data.AvatarId, data.SelectedCardBackId};
}

PlayerCustomizationData FromDto(const PlayerCustomizationDataDto& section, PlayerCustomizationData) {
  return {section.name.value_or(""), section.avatarId, section.selectedCardBackId};
}

const ServerSectionOf customization(&AllPlayerDataDto::playerCustomizationDataDto, &ToDto, &FromDto);

}  // namespace
}  // namespace player_data
