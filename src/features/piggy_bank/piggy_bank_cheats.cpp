/*
 * Gives developers a console group that puts the piggy bank into chosen states, and holds the
 * service methods behind it. The buttons lead to DevSetCoins and DevUtil, which change the
 * persisted record, so their effect outlasts the press. Description gathers the values that
 * explain why an offer does or does not appear, and DevUtil logs it.
 */
#include <fmt/core.h>

#include "contracts/devtools/play_mode.h"
#include "contracts/levels/level_progression_service.h"
#include "features/piggy_bank/piggy_bank_service.h"
#include "framework/console/command_set.h"
#include "framework/logging.h"
#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"

namespace piggy_bank {
namespace {

const framework::CommandSet cheats("PiggyBankCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Piggy Bank");
  add.Label("Coins", [] { return std::to_string(Services::PiggyBank().GetCurrentCoins()); });
  add.Button("SetCoinsToFloor", [] { Services::PiggyBank().DevSetCoins(Services::PiggyBank().GetFloorCoins()); });
  // A new PiggyDevAction gets its button from this loop, but it also needs a case in DevUtil,
  // which otherwise throws when the button is pressed.
  for (const PiggyDevAction action : base::ValuesOf<PiggyDevAction>()) {
    add.Button(base::TextOf(action), [action] { Services::PiggyBank().DevUtil(action); });
  }
});

const devtools::PlayModeSwitch preset(250, [](const devtools::CustomPlayModeSettings& settings) {
  // The preset's flag says disable and the setting says enable, hence the negation.
  Settings::PiggyBank().EnablePiggyBank = !settings.disablePiggyBank;
});

}  // namespace

void PiggyBankService::DevSetCoins(int32_t coins) {
  // Writes the number as given, without going through AddCoins.
  ModifyData([coins](PiggyBankUserData& data) { data.currentCoins = coins; });
}

void PiggyBankService::DevUtil(PiggyDevAction devAction) {
  const PiggyBankSettings& settings = Settings::PiggyBank();
  switch (devAction) {
    case PiggyDevAction::Reset:
      return UpdatePersistedData(PiggyBankUserData());
    case PiggyDevAction::Describe:
      return framework::Log::Info(Description());
    case PiggyDevAction::SetCoinsTo0:
      return DevSetCoins(0);
    case PiggyDevAction::SetCoinsToCap:
      // Hands over the whole cap as the amount to add, whatever the bank already holds, and takes
      // the path of AddCoins instead of writing the number directly.
      AddCoins(settings.piggyBankCap);
      return;
    case PiggyDevAction::SetToDidntBuyLimit:
      return ModifyData([&](PiggyBankUserData& data) { data.didntBuyTimes = settings.didntBuy; });
    case PiggyDevAction::SetToDidntBuyLimitMinusOne:
      // One short of the limit, to watch the step that reaches it: with didntBuy at 3 this stores
      // 2.
      return ModifyData([&](PiggyBankUserData& data) { data.didntBuyTimes = settings.didntBuy - 1; });
    case PiggyDevAction::SetToDestroyedThisLevel:
      return ModifyData(
          [](PiggyBankUserData& data) { data.destroyedInLevel = Services::LevelProgression().LevelOrdinal(); });
  }
  // The switch has no default, so only a value without a case gets here.
  throw base::ArgumentOutOfRangeError("devAction", "There is no such action.");
}

std::string PiggyBankService::Description() const {
  const PiggyBankSettings& settings = Settings::PiggyBank();
  // Read once, so that the current time and the time since the last offer agree in the text: 1000
  // now and 940 stored give 60.
  const int64_t now = time.UtcNow().ToUnixSeconds();
  const std::pair<std::string_view, telemetry::Argument> values[] = {
      {"ABTestCase (PiggyBankLessOink)", HasFewerPopups()},
      {"Offered coins (piggy bank cap)", Data().offeredCoins},
      {"PiggyBankSettings (piggy bank cap)", settings.piggyBankCap},
      {"Levels since destruction", LevelsSinceDestruction()},
      {"Levels until destruction", GetLevelsUntilDestruction()},
      {"Data.didntBuyTimes", Data().didntBuyTimes},
      {"IsInCoolDownAfterDestroyed()", IsInCoolDownAfterDestroyed()},
      {"IsInCoolDownAfterNotPurchased()", IsInCoolDownAfterNotPurchased()},
      {"lastOffered (time)", Data().lastOfferedTimestampSeconds},
      {"Current (time)", now},
      {"timeSinceLastOffered (time)", now - Data().lastOfferedTimestampSeconds},
      {"popupCount", Data().popupCount},
      {"MaxPopups", settings.maxPopups},
      {"popupCountPerSession", popupCountPerSession},
      {"MaxPopupsPerSession", settings.maxPopupsPerSession},
      {"PopupCooldownSeconds", settings.popupCooldownSeconds},
      {"lastUnlockedAtLevel", Data().lastUnlockedAtLevel},
      {"FirstPopupDelayLevels", settings.firstPopupDelayLevels}};
  std::string text = " PiggyBankService: ";
  // The line break comes first, so the entries follow the heading without an empty line at the
  // end.
  for (const auto& [label, value] : values) text += fmt::format("\n{} = {}", label, value.text);
  return text;
}

}  // namespace piggy_bank
