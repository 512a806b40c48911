/*
 * Works out a cycle's levels, targets and claims from the settings, and turns the record into the
 * server's section and back. A deck stores only the number of its level: LevelsOf finds the levels
 * by variant, tier and early game, and the targets and claimability all rest on it, so a change of
 * tier changes their answers at once. Claim and BeginTier are what alter a cycle here.
 */
#include "features/daily_tasks/daily_tasks_data.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "base/believable.h"
#include "base/numbers.h"
#include "base/type.h"
#include "framework/logging.h"
#include "kit/milestone_track.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace daily_tasks {
namespace {

using player_data::DailyTasksUserDataDto;

std::optional<DailyTasksUserDataDto> ToDto(const DailyTasksUserData& data) {
  // Without a cycle there is no section at all, so the day index and the previous variants don't
  // travel alone.
  if (!data.ActiveCycle) return {};
  auto section = player_data::SameMembers<DailyTasksUserDataDto>(data);
  section.activeCycle->startTimeSeconds = data.ActiveCycle->startTime.ToUnixSeconds();
  // Derived from the start for the section; FromDto doesn't read it back.
  section.activeCycle->endTimeSeconds = data.ActiveCycle->startTime.AddDays(1).ToUnixSeconds();
  return section;
}

// The section replaces the local record whole, and one without a cycle gives a fresh record.
DailyTasksUserData FromDto(const DailyTasksUserDataDto& section, DailyTasksUserData /*local*/) {
  if (!section.activeCycle) return {};
  auto data = player_data::SameMembers<DailyTasksUserData>(section);
  // The start is kept as a local time, so the seconds must be converted back.
  data.ActiveCycle->startTime = base::DateTime::FromUnixSeconds(section.activeCycle->startTimeSeconds).ToLocal();
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::dailyTasksUserDataDto, &ToDto, &FromDto);

std::span<const TaskLevelSettings> LevelsOf(const DailyTaskCycleData& cycle, const TaskDeckData& deck) {
  const auto* variant = Settings::DailyTasks().GetVariantSettings(deck.variant, cycle.isEarlyGame);
  // An empty span makes LevelOf null, which in turn makes the target 0 and the deck unclaimable.
  if (!variant) return {};
  return variant->GetLevels(cycle.currentTier);
}

}  // namespace

DESCRIBE(TaskDeckData) {
  type.FIELD(taskType).FIELD(variant).FIELD(currentLevel).FIELD(cumulativeProgress).FIELD(isCompleted);
  type.FIELD(resolvedTargetAmount);
}
LIMITS(TaskDeckData, {"cumulativeProgress", 0, INT32_MAX});

DESCRIBE(DailyTaskCycleData) {
  type.FIELD(startTime).FIELD(currentTier).FIELD(decks).FIELD(tokensCollected).FIELD(claimedRewardMilestones);
  type.FIELD(isEarlyGame);
}

DESCRIBE(DailyTasksUserData) {
  type.FIELD(DayIndex).FIELD(ActiveCycle).FIELD(PreviousDayVariants);
}

int32_t TaskDeckData::GetResolvedTarget(const TaskLevelSettings& level) const {
  // A scaled target is a multiple of the amount fixed for the deck: 3 with an amount of 100 gives
  // 300. The lower bound of 1 keeps a missing amount from making the target 0, which would be
  // reached without playing.
  const double unit = UsesScaledTarget(variant) ? std::max(resolvedTargetAmount, 1) : 1;
  return base::Truncate<int32_t>(level.targetAmount * unit);
}

const TaskLevelSettings* DailyTaskCycleData::LevelOf(const TaskDeckData& deck) const {
  const auto levels = LevelsOf(*this, deck);
  // A negative level must be caught before the cast below, which would turn it into a huge number
  // and so into the last level.
  if (levels.empty() || deck.currentLevel < 0) return nullptr;
  // With three levels, a completed deck stands at 3 and is held at index 2, the last one.
  return &levels[std::min(static_cast<size_t>(deck.currentLevel), levels.size() - 1)];
}

int32_t DailyTaskCycleData::LevelCountOf(const TaskDeckData& deck) const {
  return static_cast<int32_t>(LevelsOf(*this, deck).size());
}

int32_t DailyTaskCycleData::TargetOf(const TaskDeckData& deck) const {
  const TaskLevelSettings* level = LevelOf(deck);
  return level ? deck.GetResolvedTarget(*level) : 0;
}

bool DailyTaskCycleData::IsClaimable(const TaskDeckData& deck) const {
  // The test for a level matters: an unknown variant has a target of 0, which a progress of 0
  // would meet.
  return !deck.isCompleted && LevelOf(deck) && deck.cumulativeProgress >= TargetOf(deck);
}

int32_t DailyTaskCycleData::CompletedDecks() const {
  return static_cast<int32_t>(std::ranges::count_if(decks, &TaskDeckData::isCompleted));
}

const DailyTasksSettings::Milestones& DailyTaskCycleData::Milestones() const {
  return Settings::DailyTasks().GetRewardMilestones(currentTier, isEarlyGame);
}

bool DailyTaskCycleData::IsMilestoneClaimed(int32_t index) const {
  return std::ranges::count(claimedRewardMilestones, index) > 0;
}

std::vector<int32_t> DailyTaskCycleData::ClaimableMilestones() const {
  return kit::MilestoneTrack::OfGoals(Milestones(), &RewardMilestoneSettings::tokensRequired)
      .Claimable(tokensCollected, [this](int32_t index) { return IsMilestoneClaimed(index); });
}

int32_t DailyTaskCycleData::Claim(TaskDeckData& deck) {
  // The deck must be claimable, as the level isn't checked for null. Read before the step up,
  // after which LevelOf would answer with the next level.
  const int32_t tokens = LevelOf(deck)->tokenReward;
  tokensCollected += tokens;
  ++deck.currentLevel;
  deck.isCompleted = deck.currentLevel >= LevelCountOf(deck);
  return tokens;
}

void DailyTaskCycleData::BeginTier(DailyTaskTier tier) {
  currentTier = tier;
  tokensCollected = 0;
  // The claims are indexes into the old tier's milestones and would mark the wrong ones in the new
  // tier.
  claimedRewardMilestones.clear();
  for (TaskDeckData& deck : decks) {
    deck.currentLevel = 0;
    deck.isCompleted = false;
  }
}

}  // namespace daily_tasks
