#pragma once

#include "contracts/settings.h"
#include "rules/economy/item_type.h"

namespace piggy_bank {

// The catalog's product overwrites most of this.
struct PiggyBankSettings : virtual base::Object {
  static void Describe(base::Describing<PiggyBankSettings>& type);

  int32_t UnlockPiggyBankAtLevel() const { return EnablePiggyBank ? unlockPiggyBankAtLevel : 10'000'000; }

  bool EnablePiggyBank = true;
  int32_t unlockPiggyBankAtLevel = 0;
  // The share of a full bank from which it can be bought.
  float piggyBankFloorMultiplier = 0;
  int32_t piggyBankCap = 0;
  // The share of a level's coins that goes in.
  float fillRateWon = 0;
  float fillRateQuit = 0;
  int32_t coolDownLevels = 0;
  // Counted from when it is full.
  int32_t destructionAfterLevels = 0;
  // After so many banks that weren't bought, the longer cool-down applies.
  int32_t didntBuy = 0;
  int32_t coolDownDidntBuy = 0;
  // The consolation when a bank is gone.
  rules::ItemType goneItemRewardType{};
  int32_t goneItemRewardAmount = 0;
  // These four count only in the experiment with fewer popups.
  int32_t maxPopups = 0;
  int32_t maxPopupsPerSession = 0;
  int32_t popupCooldownSeconds = 0;
  int32_t firstPopupDelayLevels = 0;
};

}  // namespace piggy_bank

SETTINGS_GETTER(PiggyBank, piggy_bank::PiggyBankSettings)
