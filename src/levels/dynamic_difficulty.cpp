/*
 * Decides whether the coming level gets extra rigging, and wraps the simulator settings if so. A
 * long enough break is looked at first; only without one do the failures on the current level pick
 * a band and a strength between its two lists of chances. Each time help is given an event is
 * published; otherwise the caller gets its own settings back. The service keeps references, so
 * settings, progression and journal must outlive it.
 */
#include "levels/dynamic_difficulty.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/numbers.h"
#include "base/type.h"
#include "levels/data/level_data.h"
#include "levels/simulator_settings_decorator.h"

namespace levels {
namespace {

using Band = DynamicDifficultySettingsByLevel;

// Moves each chance from least to most in proportion to the failures beyond the band's threshold.
// With Failures 3 and Steps 4, the fifth failure gives a share of 0.5, so 20 and 60 become 40.
// Lists of unequal length are logged and cut to the shorter one.
RiggingChances ChancesAfter(int32_t failures, const Band& band) {
  const RiggingChances& least = band.RiggingChancesMin;
  const RiggingChances& most = band.RiggingChancesMax;
  if (least.size() != most.size()) {
    framework::Log::Error(
        fmt::format("DynamicDifficultyService: RiggingChancesMin and RiggingChancesMax lengths do not match. {} != {}",
                    least.size(), most.size()));
  }
  const float steps = static_cast<float>(band.Steps);
  // Steps of 0 means full strength at once, and avoids a division by zero.
  const float share =
      band.Steps == 0 ? 1 : std::clamp(static_cast<float>(failures - band.Failures) / steps, 0.0f, 1.0f);
  RiggingChances chances;
  for (size_t i = 0; i < std::min(least.size(), most.size()); ++i) {
    chances.push_back(base::RoundToInt(static_cast<float>(least[i]) + share * static_cast<float>(most[i] - least[i])));
  }
  return chances;
}

}  // namespace

SETTINGS_SECTION(DynamicDifficultySettings);

DESCRIBE(DynamicDifficultySettingsByLevel) {
  type.FIELD(MaxLevel).FIELD(LevelDifficulty, {.alias = "Difficulty"}).FIELD(Failures).FIELD(Steps);
  type.FIELD(RiggingChancesMin).FIELD(RiggingChancesMax);
  type.FIELD(EgpRiggingMode, {.alias = "EgpRigging"}).FIELD(EgpRiggingChances);
}

DESCRIBE(DynamicDifficultySettingsAfterDaysAway) {
  type.FIELD(Days).FIELD(RiggingChances).FIELD(EgpRiggingMode, {.alias = "EgpRigging"}).FIELD(EgpRiggingChances);
}

DESCRIBE(DynamicDifficultySettings) {
  type.FIELD(featureEnabled)
      .FIELD(availableFromLevel)
      .FIELD(riggingSettingsByLevel)
      .FIELD(riggingSettingsAfterDaysAway);
}

const Band* DynamicDifficultySettings::GetRiggingSettingsForLevel(int32_t levelOrdinal,
                                                                  LevelDifficulty difficulty) const {
  // False sorts before true, so a band with a difficulty beats a general one, but only at the same
  // MaxLevel. At level 30 a general band up to 50 still wins over a Hard one up to 100.
  const auto rankOf = [](const Band& band) { return std::pair(band.MaxLevel, !band.LevelDifficulty); };
  const Band* best = nullptr;
  for (const Band& band : riggingSettingsByLevel) {
    // MaxLevel itself is outside the band. A band without a difficulty takes on the one asked for,
    // and so fits.
    const bool fits = levelOrdinal < band.MaxLevel && band.LevelDifficulty.value_or(difficulty) == difficulty;
    if (fits && (!best || rankOf(band) < rankOf(*best))) best = &band;
  }
  return best;
}

bool DynamicDifficultyService::IsActive() const {
  return settings.featureEnabled && progression.LevelOrdinal() >= settings.availableFromLevel;
}

DynamicDifficultyService::SimulatorSettings DynamicDifficultyService::ApplyDynamicDifficultySettings(
    SimulatorSettings baseSettings) const {
  if (!IsActive()) return baseSettings;
  DynamicDifficultyAppliedEvent event;
  event.Days = journal.GetDaysSinceLastLevelPlayed();
  // Failures are counted by level id, whereas bands are chosen by ordinal.
  event.Failures = journal.GetFailuresForLevelId(progression.LevelData()->LevelId());
  event.Difficulty = progression.CurrentLevelDifficulty();

  const auto help = [&](RiggingReason reason, const RiggingChances& chances, const auto& rule) {
    auto rigged = std::make_shared<SimulatorSettingsDecorator>(baseSettings, chances, rule.EgpRiggingChances,
                                                               rule.EgpRiggingMode);
    event.Reason = reason;
    event.RiggingChances = chances;
    // Asked of the decorator, since the rule's own mode is optional.
    event.EgpRigging = rigged->EgpRiggingMode();
    Services::EventBus().Publish(event);
    return rigged;
  };

  const auto& comeback = settings.riggingSettingsAfterDaysAway;
  if (event.Days >= comeback.Days) return help(RiggingReason::DaysAway, comeback.RiggingChances, comeback);
  const Band* band = settings.GetRiggingSettingsForLevel(progression.LevelOrdinal(), event.Difficulty);
  if (!band || event.Failures < band->Failures) return baseSettings;
  return help(RiggingReason::Failures, ChancesAfter(event.Failures, *band), *band);
}

}  // namespace levels
