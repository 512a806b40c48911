/*
 * Assembles a level's fixed data and lists the fields of its options and prescribed cards for the
 * describing facility. The constructor takes its arguments by value and moves the larger ones into
 * place, so the level shares just the settings with its caller.
 */
#include "rules/level/level_data.h"

#include "base/type.h"
#include "framework/guards.h"

namespace rules {

DESCRIBE(GameOptions) {
  type.FIELD(HideHold).FIELD(HideUndo).FIELD(HideWildcard).FIELD(HideWinStreak).FIELD(HideLollipopHammer);
}

DESCRIBE(RegularCardDefinition) {
  type.FIELD(Rank).FIELD(Suit).FIELD(IsDifficultyManaged);
}

// Members are set in the order of their declaration, so SimulatorSettings must stay declared
// before Seed, which reads it. A forced seed of 0 means none: given 42, a forced 7 yields 7, and a
// forced 0 leaves 42.
DuvedodozLevelData::DuvedodozLevelData(rules::TableauLayout tableauLayout, int32_t stockPileSizeAfterFirstDraw,
                                       std::vector<RegularCardDefinition> stockPile,
                                       std::shared_ptr<const ISimulatorSettings> simulatorSettings,
                                       rules::GameOptions gameOptions, rules::BoosterOptions boosterOptions,
                                       rules::GameFeatures gameFeatures, int32_t multiplier, int32_t seed,
                                       rules::LevelType levelType)
    : TableauLayout(std::make_shared<rules::TableauLayout>(std::move(tableauLayout))),
      StockPileSizeAfterFirstDraw(stockPileSizeAfterFirstDraw),
      StockPileRiggedCards(std::move(stockPile)),
      SimulatorSettings(framework::Guard::Against.Null(std::move(simulatorSettings), "simulatorSettings")),
      GameOptions(gameOptions),
      BoosterOptions(std::move(boosterOptions)),
      GameFeatures(std::move(gameFeatures)),
      Multiplier(multiplier),
      Seed(SimulatorSettings->ForcedSeedForLevels() != 0 ? SimulatorSettings->ForcedSeedForLevels() : seed),
      LevelType(levelType) {}

}  // namespace rules
