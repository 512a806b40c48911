#pragma once
// The timed events around the levels. The catalog replaces their milestones when it is loaded.

#include <vector>

#include "base/clock.h"
#include "base/ordered_map.h"
#include "contracts/levels/level_difficulty.h"
#include "framework/calendar/event_schedule.h"
#include "player_data/settings/features/single_offer_settings.h"

namespace player_data {

struct BubblegumEventLevelRewards {
  static void Describe(base::Describing<BubblegumEventLevelRewards>& type);

  levels::LevelDifficulty difficulty{};
  int32_t numberOfBubblegum = 0;
};

struct BubblegumEventSettings : virtual base::Object {
  static void Describe(base::Describing<BubblegumEventSettings>& type);

  // 1 for a difficulty without a row.
  int32_t GetLevelReward(levels::LevelDifficulty difficulty) const;

  bool featureEnabled = false;
  int32_t availableFromLevel = 0;
  framework::EventScheduleConfig schedule;
  std::vector<int32_t> milestones;
  std::vector<BubblegumEventLevelRewards> levelRewards;
};

struct DiceRollLevelRewards {
  static void Describe(base::Describing<DiceRollLevelRewards>& type);

  levels::LevelDifficulty difficulty{};
  int32_t numberOfDices = 0;
};

struct DiceRollSettings : virtual base::Object {
  static void Describe(base::Describing<DiceRollSettings>& type);

  // 1 for a difficulty without a row.
  int32_t GetLevelReward(levels::LevelDifficulty difficulty) const;
  // The index of the next milestone; past the last, their number.
  int32_t GetMilestoneID(int32_t laps) const;

  bool featureEnabled = false;
  int32_t availableFromLevel = 0;
  framework::EventScheduleConfig scheduleConfig;
  // In laps, ascending.
  std::vector<int32_t> milestones;
  std::vector<DiceRollLevelRewards> levelRewards;
  TokensUpsellConfig tokensUpsellConfig;
  // Dice that are left at the end are exchanged, not dropped.
  bool tokenReplacementEnabled = false;
};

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

// Free boosters for a run of wins.
struct OnFireSettings : virtual base::Object {
  static void Describe(base::Describing<OnFireSettings>& type);
  OnFireSettings();

  virtual std::vector<rules::InventoryItem> GetBoostersForStage(int32_t stage) const;
  virtual void SetBoostersForStage(int32_t stage, const std::vector<rules::InventoryItem>& boosters);

  bool enabled = false;
  int32_t availableFromLevel = 106;
  framework::EventScheduleConfig schedule;
  int32_t numberOfStages = 5;
  int32_t requiredBetupMultiplier = 8;
  base::OrderedMap<int32_t, std::vector<economy::SerializableItemWithQuantity>> stageBoostersMap;
};

}  // namespace player_data

SETTINGS_GETTER(BubblegumEventSettings, player_data::BubblegumEventSettings)
SETTINGS_GETTER(DiceRollSettings, player_data::DiceRollSettings)
SETTINGS_GETTER(GlobeTrottingSettings, player_data::GlobeTrottingSettings)
SETTINGS_GETTER(OnFire, player_data::OnFireSettings)
