#pragma once

#include <vector>

#include "devtools/testing/mock_app_context.h"
#include "levels/level_converter.h"
#include "levels/level_provider.h"
#include "player_data/settings/simulator_settings.h"

namespace devtools {

// Every level that the game ships, in order, each as a player meets it there. They need the context for their settings.
inline std::vector<rules::DuvedodozLevelData> ShippedLevels(MockAppContext& context) {
  std::vector<rules::DuvedodozLevelData> converted;
  for (const auto& path : context.GetSettings<levels::LevelProgressionSettings>().allLevels) {
    const auto ordinal = static_cast<int32_t>(converted.size()) + 1;
    converted.push_back(levels::LevelConverter::Convert(*levels::LevelProvider::LoadAsset(path),
                                                        Settings::Simulator().Shared(), ordinal));
  }
  return converted;
}

}  // namespace devtools
