#pragma once
// A developer can start the game from a preset instead of from the saves.

#include <cstdint>
#include <string>

#include "base/object.h"
#include "base/registry.h"
#include "contracts/settings.h"

namespace devtools {

// The first choices of `tutorialToShow`.
inline constexpr int32_t noTutorials = 0;
inline constexpr int32_t allTutorials = 1;

struct CustomPlayModeSettings : virtual base::Object {
  static void Describe(base::Describing<CustomPlayModeSettings>& type);

  // Whether this run began from a preset. Only a developer's build turns it on.
  static inline bool UseCustomPlayModeInitializer = false;

  // A player far past the last level, whom nothing interrupts. The progression stays as it is.
  void ResetToDefaultValues();

  int32_t levelOrdinal = 155;
  bool clearLocalData = true;
  // 0 is the main levels, 1 the rounds after them. Any other leaves the level alone.
  int32_t progression = 0;

  int32_t coins = 100'000;
  int32_t lightning = 1000;
  int32_t freeEntries = 0;
  int32_t colorBombBoosters = 1;
  int32_t ufoBoosters = 1;
  int32_t plus2Boosters = 1;

  // In UTC. A 0 stands for the present value.
  int32_t year = 0;
  int32_t month = 0;
  int32_t day = 0;
  int32_t hour = 0;
  int32_t minute = 0;
  int32_t second = 0;

  // From 1; 0 leaves the event alone.
  int32_t onFireStage = 0;
  bool dailyLoginBonus = false;
  int32_t dailyLoginDay = 0;
  int32_t areaProgressionIndex = 0;
  int32_t areaTasksCompleted = 0;
  bool conversionOffer = false;
  bool periodicReward = false;
  int32_t seasonPassPoints = 0;
  bool seasonPassPremium = false;
  int32_t tugOfWarPoints = 0;
  int32_t coinRefillWidgetStartSeconds = 0;

  bool offline = false;
  bool printTracking = false;
  std::string locale = "en";
  // 0 is none and 1 is all; from 2 on, one of the tutorials in the order of their names.
  int32_t tutorialToShow = 0;

  bool disableRateUs = true;
  bool disableEpisodeChaseAutoJoin = false;
  bool disableHiLoAutoStart = false;
  bool disableDeredIrUravediTutorial = false;
  bool disableDeredIrUravediIntro = false;
  bool disableSeasonPassIntro = false;
  bool disableCelebrationPopups = false;
  bool disableOffers = false;
  bool disablePiggyBank = false;
  bool disableEventTokenReplacementFlow = false;
  bool disableStickersIntro = false;
};

// An ArgumentOutOfRangeError that names the field, unless it lies between the two.
void RequireInPreset(std::string_view name, int32_t value, int32_t lowest, int32_t highest);

// A feature's share in setting the game to the preset. It runs once the services are ready, after the clock and the
// level have been set. All checks run before anything is changed, and refuse the preset by throwing.
//
//   const PlayModeStep preset(50, [](const CustomPlayModeSettings& preset) { ... });
struct PlayModeStep : base::Registry<PlayModeStep> {
  using Action = void (*)(const CustomPlayModeSettings&);

  // Steps up to this order set the level. The game restarts after them.
  static constexpr int lastOfTheLevel = 30;

  PlayModeStep(int order, Action apply, Action check = nullptr, base::Origin origin = base::Origin::current())
      : Registry(origin), order(order), apply(apply), check(check) {}

  int order;
  Action apply;
  Action check;
  bool isRepeated = false;
};

// A step that sets only what is not saved, such as a setting. It runs again after every restart in place.
struct PlayModeSwitch : PlayModeStep {
  PlayModeSwitch(int order, Action apply, Action check = nullptr, base::Origin origin = base::Origin::current())
      : PlayModeStep(order, apply, check, origin) {
    isRepeated = true;
  }
};

// Every step has run.
struct CustomPlayModeInitializedEvent {};

}  // namespace devtools

SETTINGS_GETTER(CustomPlayMode, devtools::CustomPlayModeSettings)
