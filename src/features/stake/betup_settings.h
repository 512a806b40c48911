#pragma once

#include <vector>

#include "base/object.h"
#include "contracts/settings.h"
#include "rewards/play/betup_tier.h"

namespace stake {

struct BetupCost {
  static void Describe(base::Describing<BetupCost>& type);

  rules::ItemType item{};
  // On top of the tier's own.
  float multiplier = 1;
};

struct BetupTierSetting {
  static void Describe(base::Describing<BetupTierSetting>& type);

  // Of an item that is listed twice, the first cost counts.
  rewards::BetupTier ToTier() const;

  int32_t multiplier = 1;
  std::vector<BetupCost> costs{};
};

struct BetupSettings : virtual base::Object {
  static void Describe(base::Describing<BetupSettings>& type);

  bool IsMultiplierInTiers(int32_t multiplier) const;

  bool enabled = false;
  int32_t unlockLevel = 0;
  // In the order in which the button steps through them.
  std::vector<BetupTierSetting> tiers;
};

}  // namespace stake

SETTINGS_GETTER(Betup, stake::BetupSettings)
