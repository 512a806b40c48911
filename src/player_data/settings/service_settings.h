#pragma once
// The sections of the small services.

#include <string>
#include <vector>

#include "base/enum.h"
#include "contracts/settings.h"

namespace player_data {

class IABTestSettings : public virtual base::Object {
 public:
  // The experiments that the game asks about.
  virtual const std::vector<std::string>& ExperimentNames() const = 0;
};

struct ABTestSettings : IABTestSettings {
  static void Describe(base::Describing<ABTestSettings>& type);

  const std::vector<std::string>& ExperimentNames() const override { return experimentNames; }
  // For overrides that add to the shipped names.
  void ExperimentNamesAppend(const std::vector<std::string>& names);

  std::vector<std::string> experimentNames;
};

struct CatalogSettings : virtual base::Object {
  static void Describe(base::Describing<CatalogSettings>& type);

  // A cached catalog that is older is fetched again.
  int32_t maxHoursBetweenUpdates = 12;
};

// True switches off.
struct DisclaimersAndBalanceSettings : virtual base::Object {
  static void Describe(base::Describing<DisclaimersAndBalanceSettings>& type);

  bool killSwitchForUSDisclaimer = false;
  bool killSwitchForKRDisclaimer = false;
  bool killSwitchForCurrencyBalance = false;
};

ENUM(RateUsAskAgainConditionEnum, AfterLevels = 0, AfterDays = 1, AfterDaysAndLevels = 2, AfterDaysOrLevels = 3);

struct RateUsSettings : virtual base::Object {
  static void Describe(base::Describing<RateUsSettings>& type);

  bool enabled = true;
  int32_t firstLevel = 100;
  RateUsAskAgainConditionEnum rateUsDelayCondition = RateUsAskAgainConditionEnum::AfterLevels;
  int32_t askAgainAfterLevels = 100;
  int32_t askAgainAfterDays = 14;
};

}  // namespace player_data

SETTINGS_GETTER(ABTest, player_data::ABTestSettings)
SETTINGS_GETTER(DisclaimersAndBalanceSettings, player_data::DisclaimersAndBalanceSettings)
SETTINGS_GETTER(RateUsSettings, player_data::RateUsSettings)
