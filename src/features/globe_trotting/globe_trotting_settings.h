#pragma once

#include <vector>

#include "contracts/levels/level_difficulty.h"
#include "contracts/settings.h"
#include "framework/calendar/event_schedule.h"

namespace globe_trotting {

struct GlobeTrotterLevelRewards {
  static void Describe(base::Describing<GlobeTrotterLevelRewards>& type);

  levels::LevelDifficulty difficulty{};
  int32_t numberOfPassports = 0;
};

// The milestones are numbered through: the standard ones first, then the hard ones.
struct GlobeTrottingSettings : virtual base::Object {
  static void Describe(base::Describing<GlobeTrottingSettings>& type);

  // 1 for a difficulty without a row.
  int32_t GetLevelReward(levels::LevelDifficulty difficulty) const;
  // At the end of the content every level counts as super hard.
  int32_t GetLevelPassportReward(levels::LevelDifficulty userFacingDifficulty, int32_t multiplier = 1) const;

  int32_t StandardMilestoneCount() const { return static_cast<int32_t>(milestones.size()); }
  int32_t GetTotalMilestoneCount() const { return static_cast<int32_t>(milestones.size() + hardMilestones.size()); }
  std::vector<int32_t> AllMilestones() const;
  int32_t GetPassportThreshold(int32_t globalIndex) const;
  std::vector<int32_t> AllMilestoneIndexes() const;
  std::vector<int32_t> AllButLastMilestoneIndexes() const;
  std::vector<int32_t> LastMilestoneIndex() const { return {StandardMilestoneCount() - 1}; }
  std::vector<int32_t> HardAllButLastMilestoneIndexes() const;
  std::vector<int32_t> HardLastMilestoneIndex() const { return {GetTotalMilestoneCount() - 1}; }

  bool featureEnabled = false;
  bool hardModeEnabled = false;
  int32_t availableFromLevel = 0;
  framework::EventScheduleConfig scheduleConfig;
  // In passports.
  std::vector<int32_t> milestones;
  std::vector<int32_t> hardMilestones;
  std::vector<GlobeTrotterLevelRewards> levelRewards;
};

}  // namespace globe_trotting

SETTINGS_GETTER(GlobeTrottingSettings, globe_trotting::GlobeTrottingSettings)
