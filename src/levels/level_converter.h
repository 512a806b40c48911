#pragma once

#include <memory>

#include "levels/data/level_data.h"

namespace levels {

// Turns what an author made into what the simulator plays. A level that makes no sense is an InvalidDataError that
// names it.
struct LevelConverter {
  static constexpr framework::Size2D CardSize{6.25f, 8.75f};

  // A level without a fixed seed gets one from the clock.
  static rules::DuvedodozLevelData Convert(const LevelData& levelData,
                                           std::shared_ptr<const rules::ISimulatorSettings> settings,
                                           int32_t userLevelOrdinal, int32_t stockPileChange = 0);

  // The cards in the order of their ids, each knowing what lies over and under it; then an empty slot for every
  // penalty card of the bomb locks.
  static rules::TableauLayout CreateLayoutFrom(const LevelData& levelData);

  // What a mystery card may hide from a player at that level.
  static rules::GameFeatures GetGameFeatures(int32_t userLevelOrdinal, rules::LevelType levelType);
};

}  // namespace levels
