/*
 * Works out the passports for a level and the index lists of both journeys. When the catalog is
 * merged, its rows and values replace the present ones where it has any. The index lists are made
 * afresh from the sizes of the two milestone lists, so they follow such a change.
 */
#include "features/globe_trotting/globe_trotting_settings.h"

#include "base/lists.h"
#include "base/type.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"

namespace globe_trotting {
namespace {

void LoadGlobeTrotting(const economy::SettingsReader& catalog) {
  economy::RewardTable& rows = Settings::Economy().globeTrotterMilestoneRewardSettings;
  GlobeTrottingSettings& globe = Settings::GlobeTrottingSettings();
  const auto standard = catalog.MilestonesOf(economy::CatalogGroupId::GlobeTrotterMilestoneRewardGroup, "passports");
  economy::ReplaceUnlessEmpty(rows, standard.rows);
  economy::ReplaceUnlessEmpty(globe.milestones, standard.values);
  const auto hard = catalog.MilestonesOf(economy::CatalogGroupId::GlobeTrotterHardMilestoneRewardGroup, "passports");
  // Has to come after the standard values are in place, because their new count decides where the
  // hard rows go.
  economy::AppendAfter(globe.StandardMilestoneCount(), rows, hard.rows);
  economy::ReplaceUnlessEmpty(globe.hardMilestones, hard.values);
}

const economy::MergeStep step(230, LoadGlobeTrotting);

// The end is left out, and an end at or before the first gives an empty list.
std::vector<int32_t> Indexes(int32_t first, int32_t end) {
  std::vector<int32_t> indexes;
  for (int32_t index = first; index < end; ++index) indexes.push_back(index);
  return indexes;
}

}  // namespace

SETTINGS_SECTION(GlobeTrottingSettings);

DESCRIBE(GlobeTrotterLevelRewards) {
  type.FIELD(difficulty).FIELD(numberOfPassports);
}

DESCRIBE(GlobeTrottingSettings) {
  type.FIELD(featureEnabled).FIELD(hardModeEnabled).FIELD(availableFromLevel).FIELD(scheduleConfig).FIELD(milestones);
  type.FIELD(hardMilestones).FIELD(levelRewards);
}

int32_t GlobeTrottingSettings::GetLevelReward(levels::LevelDifficulty difficulty) const {
  const auto* row = base::FindBy(levelRewards, &GlobeTrotterLevelRewards::difficulty, difficulty);
  return row ? row->numberOfPassports : 1;
}

int32_t GlobeTrottingSettings::GetLevelPassportReward(levels::LevelDifficulty userFacingDifficulty,
                                                      int32_t multiplier) const {
  const auto* mode = Services::TryGetService<levels::IEndOfContentMode>();
  const bool isEndOfContent = mode && mode->IsEndOfContent();
  // The stake multiplies the default too: without a row, a stake of 2 gives 2.
  return GetLevelReward(isEndOfContent ? levels::LevelDifficulty::SuperHard : userFacingDifficulty) * multiplier;
}

std::vector<int32_t> GlobeTrottingSettings::AllMilestones() const {
  std::vector<int32_t> all = milestones;
  all.insert(all.end(), hardMilestones.begin(), hardMilestones.end());
  return all;
}

// This is the step of that one milestone, not a running total: with 1, 2, 3 and then 7, 9, index 3
// gives 7.
int32_t GlobeTrottingSettings::GetPassportThreshold(int32_t globalIndex) const {
  const std::vector<int32_t> all = AllMilestones();
  return base::At(all, globalIndex);
}

std::vector<int32_t> GlobeTrottingSettings::AllMilestoneIndexes() const {
  return Indexes(0, GetTotalMilestoneCount());
}

std::vector<int32_t> GlobeTrottingSettings::AllButLastMilestoneIndexes() const {
  return Indexes(0, StandardMilestoneCount() - 1);
}

std::vector<int32_t> GlobeTrottingSettings::HardAllButLastMilestoneIndexes() const {
  // With three standard and two hard milestones this runs from 3 up to but not including 4, so
  // only 3 is left.
  return Indexes(StandardMilestoneCount(), GetTotalMilestoneCount() - 1);
}

}  // namespace globe_trotting
