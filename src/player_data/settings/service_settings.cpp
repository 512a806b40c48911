/*
 * Ties the sections of the small services to their JSON names and lets JSON extend the list of
 * experiments as well as replace it.
 */
#include "player_data/settings/service_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(ABTestSettings);
SETTINGS_SECTION(CatalogSettings);
SETTINGS_SECTION(DisclaimersAndBalanceSettings);
SETTINGS_SECTION(RateUsSettings);

DESCRIBE(ABTestSettings) {
  // ExperimentNamesAppend looks like a member in JSON, but its value is passed to the method.
  type.FIELD(experimentNames).Set<&ABTestSettings::ExperimentNamesAppend>("ExperimentNamesAppend");
}

// Keeps the order and any duplicates. The argument must not be experimentNames itself, since a
// vector can't insert a range of its own elements.
void ABTestSettings::ExperimentNamesAppend(const std::vector<std::string>& names) {
  experimentNames.insert(experimentNames.end(), names.begin(), names.end());
}

DESCRIBE(CatalogSettings) {
  type.FIELD(maxHoursBetweenUpdates);
}

DESCRIBE(DisclaimersAndBalanceSettings) {
  type.FIELD(killSwitchForUSDisclaimer).FIELD(killSwitchForKRDisclaimer).FIELD(killSwitchForCurrencyBalance);
}

DESCRIBE(RateUsSettings) {
  type.FIELD(enabled).FIELD(firstLevel).FIELD(rateUsDelayCondition).FIELD(askAgainAfterLevels).FIELD(askAgainAfterDays);
}

}  // namespace player_data
