#include "contracts/devtools/play_mode.h"
#include "features/piggy_bank/piggy_bank_service.h"
#include "framework/console/command_set.h"

namespace piggy_bank {
namespace {

const framework::CommandSet cheats("PiggyBankCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Piggy Bank");
  add.Label("Coins", [] { return std::to_string(Services::PiggyBank().GetCurrentCoins()); });
  add.Button("SetCoinsToFloor", [] { Services::PiggyBank().DevSetCoins(Services::PiggyBank().GetFloorCoins()); });
  for (const PiggyDevAction action : base::ValuesOf<PiggyDevAction>()) {
    add.Button(base::TextOf(action), [action] { Services::PiggyBank().DevUtil(action); });
  }
});

const devtools::PlayModeSwitch preset(250, [](const devtools::CustomPlayModeSettings& settings) {
  Settings::PiggyBank().EnablePiggyBank = !settings.disablePiggyBank;
});

}  // namespace
}  // namespace piggy_bank
