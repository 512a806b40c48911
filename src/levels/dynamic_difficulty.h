#pragma once
// A level is made easier for a player who keeps failing it or comes back after a break, by rigging more of the draws.

#include <memory>
#include <optional>
#include <vector>

#include "contracts/settings.h"
#include "levels/level_journal.h"
#include "rules/level/simulator_settings.h"

namespace levels {

ENUM(RiggingReason, DaysAway = 0, Failures = 1);

// In percent, one for each draw in a row. An empty list overrides nothing.
using RiggingChances = std::vector<int32_t>;

// The help in the levels below MaxLevel.
struct DynamicDifficultySettingsByLevel {
  static void Describe(base::Describing<DynamicDifficultySettingsByLevel>& type);

  int32_t MaxLevel = 0;
  std::optional<levels::LevelDifficulty> LevelDifficulty{};
  // The chances are the least at so many failures, and grow to the most over so many more.
  int32_t Failures = 0;
  int32_t Steps = 0;
  RiggingChances RiggingChancesMin{};
  RiggingChances RiggingChancesMax{};
  std::optional<rules::EgpRiggingMode> EgpRiggingMode{};
  RiggingChances EgpRiggingChances{};
};

struct DynamicDifficultySettingsAfterDaysAway {
  static void Describe(base::Describing<DynamicDifficultySettingsAfterDaysAway>& type);

  int32_t Days = 0;
  levels::RiggingChances RiggingChances{};
  std::optional<rules::EgpRiggingMode> EgpRiggingMode{};
  levels::RiggingChances EgpRiggingChances{};
};

struct DynamicDifficultySettings : virtual base::Object {
  static void Describe(base::Describing<DynamicDifficultySettings>& type);

  // The band with the lowest MaxLevel that fits, one for this very difficulty before a general one; or null.
  const DynamicDifficultySettingsByLevel* GetRiggingSettingsForLevel(int32_t levelOrdinal,
                                                                     LevelDifficulty difficulty) const;

  bool featureEnabled = false;
  int32_t availableFromLevel = 10;
  std::vector<DynamicDifficultySettingsByLevel> riggingSettingsByLevel;
  DynamicDifficultySettingsAfterDaysAway riggingSettingsAfterDaysAway;
};

struct DynamicDifficultyAppliedEvent : framework::IEvent {
  int32_t Failures = 0;
  int32_t Days = 0;
  LevelDifficulty Difficulty{};
  levels::RiggingChances RiggingChances;
  rules::EgpRiggingMode EgpRigging{};
  RiggingReason Reason{};
};

class DynamicDifficultyService final : public virtual base::Object {
 public:
  using SimulatorSettings = std::shared_ptr<rules::ISimulatorSettings>;

  DynamicDifficultyService(const DynamicDifficultySettings& settings, ILevelProgressionService& progression,
                           const LevelJournalService& journal)
      : settings(settings), progression(progression), journal(journal) {}

  bool IsActive() const;
  // The settings for the level that is about to start: the given ones when the player needs no help.
  SimulatorSettings ApplyDynamicDifficultySettings(SimulatorSettings baseSettings) const;

 private:
  const DynamicDifficultySettings& settings;
  ILevelProgressionService& progression;
  const LevelJournalService& journal;
};

}  // namespace levels

SERVICE_GETTER(DynamicDifficulty, levels::DynamicDifficultyService)
