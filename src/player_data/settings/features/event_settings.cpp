/*
 * Works out what a level earns in three token events, how far a count of laps has come along the
 * dice milestones, and which boosters an on-fire stage gives. The DESCRIBE blocks tie the members
 * to their JSON names, so renaming a member changes the name that the JSON must use. The methods
 * compute from the members at each call and cache nothing, so a changed setting shows in the next
 * answer. The reward lookups share one pattern: a row for the difficulty decides, and a missing
 * row counts as one token.
 */
#include "player_data/settings/features/event_settings.h"

#include <algorithm>

#include "base/lists.h"
#include "base/type.h"
#include "contracts/levels/level_progression_service.h"

namespace player_data {
namespace {

// The range is half open: Indexes(3, 5) gives 3 and 4. When end isn't above first the list is
// empty, which the callers that pass a count minus one rely on.
std::vector<int32_t> Indexes(int32_t first, int32_t end) {
  std::vector<int32_t> indexes;
  for (int32_t index = first; index < end; ++index) indexes.push_back(index);
  return indexes;
}

}  // namespace

SETTINGS_SECTION(BubblegumEventSettings, "bubblegumEventSettings");
SETTINGS_SECTION(DiceRollSettings, "diceRollSettings");
SETTINGS_SECTION(GlobeTrottingSettings);
SETTINGS_SECTION(OnFireSettings);

DESCRIBE(BubblegumEventLevelRewards) {
  type.FIELD(difficulty).FIELD(numberOfBubblegum);
}

DESCRIBE(BubblegumEventSettings) {
  type.FIELD(featureEnabled).FIELD(availableFromLevel).FIELD(schedule).FIELD(milestones).FIELD(levelRewards);
}

DESCRIBE(DiceRollLevelRewards) {
  type.FIELD(difficulty).FIELD(numberOfDices);
}

DESCRIBE(DiceRollSettings) {
  type.FIELD(featureEnabled).FIELD(availableFromLevel).FIELD(scheduleConfig).FIELD(milestones).FIELD(levelRewards);
  type.FIELD(tokensUpsellConfig).FIELD(tokenReplacementEnabled);
}

DESCRIBE(GlobeTrotterLevelRewards) {
  type.FIELD(difficulty).FIELD(numberOfPassports);
}

DESCRIBE(GlobeTrottingSettings) {
  type.FIELD(featureEnabled).FIELD(hardModeEnabled).FIELD(availableFromLevel).FIELD(scheduleConfig).FIELD(milestones);
  type.FIELD(hardMilestones).FIELD(levelRewards);
}

DESCRIBE(OnFireSettings) {
  type.FIELD(enabled).FIELD(availableFromLevel).FIELD(schedule).FIELD(numberOfStages).FIELD(requiredBetupMultiplier);
  // With pairs the JSON holds two lists, keys and values, that are matched by position.
  type.FIELD(stageBoostersMap, {.pairs = true});
}

int32_t BubblegumEventSettings::GetLevelReward(levels::LevelDifficulty difficulty) const {
  const auto* row = base::FindBy(levelRewards, &BubblegumEventLevelRewards::difficulty, difficulty);
  // Only a missing row falls back to 1; a row that holds 0 pays 0.
  return row ? row->numberOfBubblegum : 1;
}

int32_t DiceRollSettings::GetLevelReward(levels::LevelDifficulty difficulty) const {
  const auto* row = base::FindBy(levelRewards, &DiceRollLevelRewards::difficulty, difficulty);
  return row ? row->numberOfDices : 1;
}

int32_t DiceRollSettings::GetMilestoneID(int32_t laps) const {
  // A milestone that is reached exactly counts as passed. With milestones 5, 10 and 20, 4 laps
  // give 0, 5 laps give 1 and 20 laps give 3. The search stops at the first larger value, so the
  // list must ascend.
  const auto next = std::ranges::find_if(milestones, [laps](int32_t milestone) { return milestone > laps; });
  return static_cast<int32_t>(next - milestones.begin());
}

int32_t GlobeTrottingSettings::GetLevelReward(levels::LevelDifficulty difficulty) const {
  const auto* row = base::FindBy(levelRewards, &GlobeTrotterLevelRewards::difficulty, difficulty);
  return row ? row->numberOfPassports : 1;
}

int32_t GlobeTrottingSettings::GetLevelPassportReward(levels::LevelDifficulty userFacingDifficulty,
                                                      int32_t multiplier) const {
  const auto* mode = Services::TryGetService<levels::IEndOfContentMode>();
  // Without the service the level keeps its own difficulty.
  const bool isEndOfContent = mode && mode->IsEndOfContent();
  // The multiplier applies to the fallback too: with no row for the difficulty, a multiplier of 3
  // gives 3 passports.
  return GetLevelReward(isEndOfContent ? levels::LevelDifficulty::SuperHard : userFacingDifficulty) * multiplier;
}

std::vector<int32_t> GlobeTrottingSettings::AllMilestones() const {
  // Works on a copy, so the standard list stays as it is. The order of the joined list defines the
  // global index.
  std::vector<int32_t> all = milestones;
  all.insert(all.end(), hardMilestones.begin(), hardMilestones.end());
  return all;
}

int32_t GlobeTrottingSettings::GetPassportThreshold(int32_t globalIndex) const {
  const std::vector<int32_t> all = AllMilestones();
  // With standard milestones 10 and 20 and a hard one of 30, index 2 gives 30.
  return base::At(all, globalIndex);
}

std::vector<int32_t> GlobeTrottingSettings::AllMilestoneIndexes() const {
  // The hard milestones are included whatever hardModeEnabled says.
  return Indexes(0, GetTotalMilestoneCount());
}

std::vector<int32_t> GlobeTrottingSettings::AllButLastMilestoneIndexes() const {
  // Three standard milestones give 0 and 1; one or none gives an empty list.
  return Indexes(0, StandardMilestoneCount() - 1);
}

std::vector<int32_t> GlobeTrottingSettings::HardAllButLastMilestoneIndexes() const {
  // Starts where the standard ones end. With three standard and two hard milestones the only index
  // is 3; without hard ones the list is empty.
  return Indexes(StandardMilestoneCount(), GetTotalMilestoneCount() - 1);
}

OnFireSettings::OnFireSettings() {
  const economy::SerializableItemWithQuantity plus2(rules::ItemType::Plus2PreGameBooster, 1);
  const economy::SerializableItemWithQuantity wildCard(rules::ItemType::WildCard, 1);
  const economy::SerializableItemWithQuantity ufo(rules::ItemType::UfoPreGameBooster, 1);
  // Each stage lists everything it gives, not what it adds to the stage before. The keys start at
  // 1.
  stageBoostersMap = {
      {1, {plus2}}, {2, {plus2}}, {3, {plus2, wildCard}}, {4, {plus2, wildCard}}, {5, {plus2, wildCard, ufo}}};
}

std::vector<rules::InventoryItem> OnFireSettings::GetBoostersForStage(int32_t stage) const {
  // A stage without an entry gives no boosters and is no error.
  if (!stageBoostersMap.Contains(stage)) return {};
  std::vector<rules::InventoryItem> items;
  for (const auto& booster : stageBoostersMap.At(stage)) items.push_back(booster.ToItem());
  return items;
}

void OnFireSettings::SetBoostersForStage(int32_t stage, const std::vector<rules::InventoryItem>& boosters) {
  // Replaces the whole list of the stage. An empty list keeps the entry, but reads the same as a
  // missing stage.
  stageBoostersMap[stage] = std::vector<economy::SerializableItemWithQuantity>(boosters.begin(), boosters.end());
}

}  // namespace player_data
