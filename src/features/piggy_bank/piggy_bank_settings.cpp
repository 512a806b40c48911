/*
 * Lets the shop's catalog overwrite the local settings of the bank. LoadPiggyBank is registered as
 * a merge step; it takes the first product of the bank's group and writes its properties into the
 * shared settings in place. Without such a product the local values stay as they are.
 */
#include "features/piggy_bank/piggy_bank_settings.h"

#include "base/numbers.h"
#include "base/type.h"
#include "contracts/economy/rewards_service.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "framework/logging.h"

namespace piggy_bank {
namespace {

using framework::Log;

// A value of 0 or below leaves the target alone, so the catalog can't switch off a rate, a wait or
// a limit by sending 0.
template <class Number>
void TakeIfPositive(Number& target, Number value) {
  if (value > 0) target = value;
}

void LoadPiggyBank(const economy::SettingsReader& catalog) {
  const auto product = catalog.FirstOf(economy::CatalogGroupId::PiggyBankGroup);
  if (!product) return Log::Info("LoadPiggyBankSettings(): NOT Using Product (using local defaults).");
  Log::Info("LoadPiggyBankSettings(): Using Product (PiggyBankGroup).");
  auto& bank = Settings::PiggyBank();
  TakeIfPositive(bank.unlockPiggyBankAtLevel, product->GetPropertyInt("Level"));
  TakeIfPositive(bank.piggyBankFloorMultiplier, product->GetPropertyFloat("Floor"));
  TakeIfPositive(bank.fillRateWon, product->GetPropertyFloat("FillRateWon"));
  TakeIfPositive(bank.fillRateQuit, product->GetPropertyFloat("FillRateQuit"));
  TakeIfPositive(bank.coolDownLevels, product->GetPropertyInt("CoolDown"));
  TakeIfPositive(bank.destructionAfterLevels, product->GetPropertyInt("Destruction"));
  TakeIfPositive(bank.coolDownDidntBuy, product->GetPropertyInt("CoolDownDidntBuy"));
  TakeIfPositive(bank.didntBuy, product->GetPropertyInt("DidntBuy"));
  // Asks for the key only where the product has it; even then a 0 keeps the local value.
  const auto takeIfPresent = [&](int32_t& target, std::string_view key) {
    if (product->HasProperty(key)) TakeIfPositive(target, product->GetPropertyInt(key));
  };
  takeIfPresent(bank.maxPopups, "maxPopups");
  takeIfPresent(bank.maxPopupsPerSession, "maxPopupsPerSession");
  takeIfPresent(bank.popupCooldownSeconds, "popupCooldownSeconds");
  takeIfPresent(bank.firstPopupDelayLevels, "firstPopupDelayLevels");
  // The cap is the claimed worth of the product's first item, which Arm works out again when a
  // bank begins. A bank already begun keeps its own offeredCoins.
  const auto full = Services::Rewards().ResolveToClaim(catalog.Items(*product).at(0).ToInventoryItem());
  bank.piggyBankCap = base::Low32(full.Rewards.at(0).Amount);
}

const economy::MergeStep step(80, LoadPiggyBank);

}  // namespace

SETTINGS_SECTION(PiggyBankSettings);

DESCRIBE(PiggyBankSettings) {
  type.FIELD(EnablePiggyBank).FIELD(unlockPiggyBankAtLevel).FIELD(piggyBankFloorMultiplier).FIELD(piggyBankCap);
  type.FIELD(fillRateWon).FIELD(fillRateQuit).FIELD(coolDownLevels).FIELD(destructionAfterLevels).FIELD(didntBuy);
  type.FIELD(coolDownDidntBuy).FIELD(goneItemRewardType).FIELD(goneItemRewardAmount).FIELD(maxPopups);
  type.FIELD(maxPopupsPerSession).FIELD(popupCooldownSeconds).FIELD(firstPopupDelayLevels);
}

}  // namespace piggy_bank
