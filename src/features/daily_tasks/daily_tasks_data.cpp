#include "features/daily_tasks/daily_tasks_data.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "base/believable.h"
#include "base/numbers.h"
#include "base/type.h"
#include "framework/logging.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace daily_tasks {
namespace {

using player_data::DailyTasksUserDataDto;

// The game's enumerations and the server's have the same numbers.
template <class To, class From>
To SameNumber(From value) {
  const auto converted = static_cast<To>(value);
  if (std::ranges::count(base::ValuesOf<To>(), converted) == 0) {
    framework::Log::Error(fmt::format("{} value {} ({}) does not have a corresponding {} value", base::NameOf<From>(),
                                      base::TextOf(value), static_cast<int32_t>(value), base::NameOf<To>()));
  }
  return converted;
}

template <class To, class From>
To CopyOfDeck(const From& deck) {
  return {SameNumber<decltype(To::taskType)>(deck.taskType),
          SameNumber<decltype(To::variant)>(deck.variant),
          deck.currentLevel,
          deck.cumulativeProgress,
          deck.isCompleted,
          deck.resolvedTargetAmount};
}

std::optional<DailyTasksUserDataDto> ToDto(const DailyTasksUserData& data) {
  if (!data.ActiveCycle) return {};
  const DailyTaskCycleData& cycle = *data.ActiveCycle;
  player_data::DailyTaskCycleDataDto sent{.startTimeSeconds = cycle.startTime.ToUnixSeconds(),
                                          .endTimeSeconds = cycle.startTime.AddDays(1).ToUnixSeconds(),
                                          .currentTier = SameNumber<player_data::DailyTaskTierType>(cycle.currentTier),
                                          .tokensCollected = cycle.tokensCollected,
                                          .claimedRewardMilestones = cycle.claimedRewardMilestones,
                                          .isEarlyGame = cycle.isEarlyGame};
  for (const TaskDeckData& deck : cycle.decks) sent.decks->push_back(CopyOfDeck<player_data::TaskDeckDataDto>(deck));
  DailyTasksUserDataDto section{data.DayIndex, sent};
  for (const TaskVariant variant : data.PreviousDayVariants) {
    section.previousDayVariants->push_back(SameNumber<player_data::TaskVariantType>(variant));
  }
  return section;
}

template <class T>
std::vector<T> OrNone(const player_data::WireList<T>& list) {
  return list.value_or(std::vector<T>());
}

DailyTasksUserData FromDto(const DailyTasksUserDataDto& section, DailyTasksUserData /*local*/) {
  if (!section.activeCycle) return {};
  const player_data::DailyTaskCycleDataDto& sent = *section.activeCycle;
  DailyTaskCycleData cycle{.startTime = base::DateTime::FromUnixSeconds(sent.startTimeSeconds).ToLocal(),
                           .currentTier = SameNumber<DailyTaskTier>(sent.currentTier),
                           .tokensCollected = sent.tokensCollected,
                           .claimedRewardMilestones = OrNone(sent.claimedRewardMilestones),
                           .isEarlyGame = sent.isEarlyGame};
  for (const auto& deck : OrNone(sent.decks)) cycle.decks.push_back(CopyOfDeck<TaskDeckData>(deck));
  DailyTasksUserData data{section.dayIndex, cycle};
  for (const auto variant : OrNone(section.previousDayVariants)) {
    data.PreviousDayVariants.push_back(SameNumber<TaskVariant>(variant));
  }
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::dailyTasksUserDataDto, &ToDto, &FromDto);

std::span<const TaskLevelSettings> LevelsOf(const DailyTaskCycleData& cycle, const TaskDeckData& deck) {
  const auto* variant = Settings::DailyTasks().GetVariantSettings(deck.variant, cycle.isEarlyGame);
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
  const double unit = UsesScaledTarget(variant) ? std::max(resolvedTargetAmount, 1) : 1;
  return base::Truncate<int32_t>(level.targetAmount * unit);
}

const TaskLevelSettings* DailyTaskCycleData::LevelOf(const TaskDeckData& deck) const {
  const auto levels = LevelsOf(*this, deck);
  if (levels.empty() || deck.currentLevel < 0) return nullptr;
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
  std::vector<int32_t> claimable;
  for (int32_t index = 0; const auto& milestone : Milestones()) {
    if (tokensCollected >= milestone.tokensRequired && !IsMilestoneClaimed(index)) claimable.push_back(index);
    ++index;
  }
  return claimable;
}

int32_t DailyTaskCycleData::Claim(TaskDeckData& deck) {
  const int32_t tokens = LevelOf(deck)->tokenReward;
  tokensCollected += tokens;
  ++deck.currentLevel;
  deck.isCompleted = deck.currentLevel >= LevelCountOf(deck);
  return tokens;
}

void DailyTaskCycleData::BeginTier(DailyTaskTier tier) {
  currentTier = tier;
  tokensCollected = 0;
  claimedRewardMilestones.clear();
  for (TaskDeckData& deck : decks) {
    deck.currentLevel = 0;
    deck.isCompleted = false;
  }
}

}  // namespace daily_tasks
