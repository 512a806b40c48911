// Where the piggy bank joins the game: its service, its section of the server's record and its icon beside the stake.

#include "features/piggy_bank/piggy_bank_service.h"
#include "framework/context/registration.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/play/stake_icon.h"

namespace piggy_bank {
namespace {

const framework::ServiceGroup services("piggy_bank", [](framework::Registration& game) {
  game.Add<PiggyBankService>(game.Saved<PiggyBankUserData>(), game.bus, game.Get<base::ITimeProvider>());
});

const player_data::ServerSectionOf<PiggyBankUserData> section(&player_data::AllPlayerDataDto::piggyBankPlayerDataDto);

const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::PiggyBank, []() -> std::optional<economy::RewardType> {
  return Services::PiggyBank().IsAvailable() ? std::optional(economy::RewardType::PiggyBankCoins) : std::nullopt;
});

}  // namespace
}  // namespace piggy_bank
