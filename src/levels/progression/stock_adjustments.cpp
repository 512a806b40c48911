/*
 * Lowers the stock pile count of a loaded level by rules from the settings. Each service decides
 * whether the level is within its reach, one by ranges of ordinals and the other by distance from
 * the last index, and then hands its modifiers to the shared Apply, which exempts some levels and
 * picks the amount.
 */
#include "levels/progression/stock_adjustments.h"

#include "base/type.h"
#include "levels/data/level_data.h"
#include "levels/progression/level_progression_settings.h"

namespace levels {
namespace {

void Apply(const StockPileModifiers& modifiers, LevelData& level) {
  const auto* tutorials = Services::TryGetService<ICoreTutorialLevels>();
  if (level.Type != rules::LevelType::Regular || (tutorials && tutorials->HasCoreTutorial(level.LevelId()))) return;
  int32_t removed = 0;
  for (const StockPileModifier& modifier : modifiers) {
    // Relies on ascending sizes, since the first that fails ends the search. With {20, 2} and {30,
    // 5}, a pile of 30 loses 2 and a pile of 31 loses 5.
    if (modifier.SizeGreaterThan >= level.StockPileCount) break;
    removed = modifier.CardsRemoved;
  }
  level.StockPileCount -= removed;
}

}  // namespace

SETTINGS_SECTION(ActiveLevelManagementSettings);
SETTINGS_SECTION(EOCALMSettings);

DESCRIBE(StockPileModifier) {
  type.FIELD(SizeGreaterThan).FIELD(CardsRemoved);
}

DESCRIBE(ActiveLevelManagementConfig) {
  type.FIELD(LevelMin, {.key = "_levelMin"}).FIELD(LevelMax, {.key = "_levelMax"});
  type.FIELD(Modifiers, {.key = "_modifiers"});
}

DESCRIBE(ActiveLevelManagementSettings) {
  type.FIELD(Enabled, {.key = "_enabled", .alias = "Enabled"}).FIELD(Configs, {.key = "_configs"});
}

DESCRIBE(EOCALMConfig) {
  type.FIELD(LevelRange, {.key = "_levelRange"}).FIELD(Modifiers, {.key = "_modifiers"});
}

DESCRIBE(EOCALMSettings) {
  type.FIELD(Enabled, {.key = "_enabled", .alias = "Enabled"}).FIELD(Config, {.key = "_config", .alias = "Config"});
}

void ActiveLevelManagementService::ModifyLevelData(int32_t levelIndex, LevelData& level) const {
  if (!Enabled()) return;
  const int32_t ordinal = ILevelProgressionSettings::GetLevelOrdinal(levelIndex);
  for (const ActiveLevelManagementConfig& config : settings.Configs) {
    // The first range that holds the ordinal decides, even if its modifiers remove nothing.
    if (config.LevelMin <= ordinal && ordinal <= config.LevelMax) return Apply(config.Modifiers, level);
  }
}

void EOCALMService::ModifyLevelData(int32_t levelIndex, LevelData& level) const {
  // Widened so that the subtraction can't overflow. With a last index of 99 and a range of 10,
  // levels 90 to 99 qualify; an index past 99 gives a negative number and doesn't.
  const int64_t levelsLeft = int64_t{progression.MaxLevelIndex()} - levelIndex;
  if (Enabled() && levelsLeft >= 0 && levelsLeft < settings.Config.LevelRange) Apply(settings.Config.Modifiers, level);
}

}  // namespace levels
