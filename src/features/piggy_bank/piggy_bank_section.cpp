// The record's way to the server and back.

#include "features/piggy_bank/piggy_bank_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace piggy_bank {
namespace {

const player_data::ServerSectionOf<PiggyBankUserData> section(&player_data::AllPlayerDataDto::piggyBankPlayerDataDto);

}  // namespace
}  // namespace piggy_bank
