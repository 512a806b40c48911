/*
 * Gives the developer's preset its reset values, its range check and its description by field. A
 * reset starts from the initializers in the header and lays a second set of values over them, so
 * the two sets differ. A value out of range is refused by an error and is never clamped.
 */
#include "contracts/devtools/play_mode.h"

#include <fmt/core.h>

#include "base/believable.h"
#include "base/errors.h"
#include "base/type.h"

namespace devtools {

SETTINGS_SECTION(CustomPlayModeSettings);

void CustomPlayModeSettings::ResetToDefaultValues() {
  // The assignment below overwrites the progression too, so it is set aside first and put back
  // after. Fields that are not named further down end with their initializers, such as 100'000
  // coins and a true disableRateUs.
  const int32_t keptProgression = progression;
  *this = CustomPlayModeSettings();
  progression = keptProgression;
  levelOrdinal = 501;
  printTracking = true;
  disableEpisodeChaseAutoJoin = true;
  disableHiLoAutoStart = true;
  disableDeredIrUravediTutorial = true;
  disableDeredIrUravediIntro = true;
  disableSeasonPassIntro = true;
  disableCelebrationPopups = true;
  disableOffers = true;
  disablePiggyBank = true;
  disableEventTokenReplacementFlow = true;
  disableStickersIntro = true;
}

void RequireInPreset(std::string_view name, int32_t value, int32_t lowest, int32_t highest) {
  // Both ends are allowed: for 1 to 5, a 5 passes, while a 0 throws with a text that ends in "is
  // 0, not 1 to 5."
  if (value >= lowest && value <= highest) return;
  throw base::ArgumentOutOfRangeError(
      std::string(name), fmt::format("The preset's {} is {}, not {} to {}.", name, value, lowest, highest));
}

// Fields are listed by hand, so a new one in the struct is not described until it is added here.
DESCRIBE(CustomPlayModeSettings) {
  type.FIELD(levelOrdinal).FIELD(clearLocalData).FIELD(progression);
  type.FIELD(coins).FIELD(lightning).FIELD(freeEntries);
  type.FIELD(colorBombBoosters).FIELD(ufoBoosters).FIELD(plus2Boosters);
  type.FIELD(year).FIELD(month).FIELD(day).FIELD(hour).FIELD(minute).FIELD(second);
  type.FIELD(onFireStage).FIELD(dailyLoginBonus).FIELD(dailyLoginDay);
  type.FIELD(areaProgressionIndex).FIELD(areaTasksCompleted).FIELD(conversionOffer).FIELD(periodicReward);
  type.FIELD(seasonPassPoints).FIELD(seasonPassPremium).FIELD(tugOfWarPoints).FIELD(coinRefillWidgetStartSeconds);
  type.FIELD(offline).FIELD(printTracking).FIELD(locale).FIELD(tutorialToShow);
  type.FIELD(disableRateUs).FIELD(disableEpisodeChaseAutoJoin).FIELD(disableHiLoAutoStart);
  type.FIELD(disableDeredIrUravediTutorial).FIELD(disableDeredIrUravediIntro).FIELD(disableSeasonPassIntro);
  type.FIELD(disableCelebrationPopups).FIELD(disableOffers).FIELD(disablePiggyBank);
  type.FIELD(disableEventTokenReplacementFlow).FIELD(disableStickersIntro);
}
LIMITS(CustomPlayModeSettings, {"coins", INT32_MIN, INT32_MAX});

}  // namespace devtools
