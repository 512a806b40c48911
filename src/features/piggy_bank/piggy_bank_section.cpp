// The record's way to the server and back.

#include "features/piggy_bank/piggy_bank_service.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace piggy_bank {
namespace {

using player_data::PiggyBankPlayerDataDto;
using UserData = PiggyBankUserData;

template <class To, class From>
To SameFields(const From& from) {
  return {.currentCoins = from.currentCoins,
          .offeredCoins = from.offeredCoins,
          .destroyedInLevel = from.destroyedInLevel,
          .capReachedInLevel = from.capReachedInLevel,
          .didntBuyTimes = from.didntBuyTimes,
          .popupCount = from.popupCount,
          .lastOfferedTimestampSeconds = from.lastOfferedTimestampSeconds,
          .lastUnlockedAtLevel = from.lastUnlockedAtLevel};
}

std::optional<PiggyBankPlayerDataDto> ToDto(const UserData& data) {
  return SameFields<PiggyBankPlayerDataDto>(data);
}

UserData FromDto(const PiggyBankPlayerDataDto& section, UserData) {
  return SameFields<UserData>(section);
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::piggyBankPlayerDataDto, &ToDto, &FromDto);

}  // namespace
}  // namespace piggy_bank
