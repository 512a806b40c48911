#pragma once

#include <vector>

#include "framework/asset_path.h"
#include "framework/calendar/event_schedule.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"

namespace digging {

ENUM(HiddenRozazId, Square2x2 = 0, Square3x3 = 1, Square4x4 = 2, Tall1x2 = 3, Tall1x3 = 4, Tall2x3 = 5, Tall2x4 = 6,
     Long2x1 = 7, Long3x1 = 8, Long3x2 = 9);

// A shape that can be buried. Sizes are in tiles.
struct HiddenRozaz {
  static void Describe(base::Describing<HiddenRozaz>& type);

  HiddenRozazId id{};
  int32_t width = 0;
  int32_t height = 0;
  // Its picture. The one for hard mode is named the same, with "-white".
  framework::AssetPath templetPath;
};

struct DiggingEventStage {
  static void Describe(base::Describing<DiggingEventStage>& type);

  int32_t boardSideHeight = 0;
  int32_t boardSideWidth = 0;
  std::vector<HiddenRozazId> hiddenRozazIds;
};

struct DiggingEventSettings : virtual base::Object {
  static void Describe(base::Describing<DiggingEventSettings>& type);

  // Null when there is none.
  const HiddenRozaz* GetHiddenRozazById(HiddenRozazId id) const;

  int32_t availableFromLevel = 0;
  int32_t numberOfSpoonsRewardedPerLevel = 0;
  framework::EventScheduleConfig scheduleConfig;
  std::vector<DiggingEventStage> stages;
  std::vector<HiddenRozaz> hiddenCandies;
  player_data::TokensUpsellConfig tokensUpsellConfig;
  bool tokenReplacementEnabled = false;
  bool hardModeEnabled = false;
  int32_t hardModeWhiteChocolateStepsRequired = 3;
};

}  // namespace digging

SETTINGS_GETTER(DiggingEventSettings, digging::DiggingEventSettings)
