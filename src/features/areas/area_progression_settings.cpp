/*
 * Works out how many areas can be reached and what their tasks cost, and reads and extends the
 * player's record of finished tasks. Initialize weighs the areas' costs against the number of
 * levels and stores a count. TotalAreaCount fits that count to the present list each time it is
 * asked, and the getters split the list by it. Until Initialize has run the count is 0, so Get
 * throws unless all areas are forced.
 */
#include "features/areas/area_progression_settings.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/errors.h"
#include "base/type.h"
#include "framework/context/build_flags.h"
#include "levels/progression/setup_gameplay_new_ftue.h"

namespace areas {

using framework::ConsoleLog;

DESCRIBE(AreaProgressionUserData) {
  type.FIELD(AreaIndex).FIELD(CompletedTasks);
}

bool AreaProgressionUserData::IsTaskCompleted(const std::string& id) const {
  return std::ranges::count(CompletedTasks, id) > 0;
}

// Keeps each id once. CompletedTasksCount is the length of the list, so a duplicate would make the
// final task show too early.
void AreaProgressionUserData::MarkAsCompleted(const std::string& id) {
  if (!IsTaskCompleted(id)) CompletedTasks.push_back(id);
}

DESCRIBE(TaskDefinition) {
  type.FIELD(id).FIELD(cost).FIELD(dependsOn);
}

DESCRIBE(AreaSettings) {
  type.FIELD(name).FIELD(translationKeyBase).FIELD(viewTempletPath).FIELD(tasks);
}

const TaskDefinition& AreaSettings::GetTaskDefinition(const TaskId& id) const {
  const auto found = std::ranges::find(tasks, id.Id, &TaskDefinition::id);
  if (found == tasks.end()) throw base::InvalidOperationError(fmt::format("{} has no task {}", name, id.Id));
  return *found;
}

// The experiment's price wins if there is an experiment and it names this task; otherwise the
// task's own cost holds. Sums and payments must use this, not the field, or they disagree while an
// experiment runs.
int32_t AreaSettings::CostOf(const TaskDefinition& task) const {
  const auto* experiment = levels::SetupGameplayNewFtue::Instance();
  return experiment ? experiment->TryGetEnergyOverride(translationKeyBase, task.id).value_or(task.cost) : task.cost;
}

int64_t AreaSettings::TotalCost() const {
  int64_t sum = 0;
  for (const TaskDefinition& task : tasks) sum += CostOf(task);
  return sum;
}

// The task must be one of this area's, since back() needs a list that is not empty. With 6 tasks
// the final one shows when exactly 5 are done; a task with no dependencies shows from the start.
bool AreaSettings::IsReadyToBeShown(const TaskDefinition& task, const AreaProgressionUserData& data) const {
  if (data.IsTaskCompleted(task.id)) return false;
  if (task.id == tasks.back().id) return data.CompletedTasksCount() + 1 == TotalTaskCount();
  return std::ranges::all_of(task.dependsOn, [&](const std::string& id) { return data.IsTaskCompleted(id); });
}

DESCRIBE(AreaProgressionSettings) {
  type.FIELD(maxTasksVisibleInPopup).FIELD(endOfContentArea).FIELD(areas).FIELD(areaPartRevealEffect);
  type.FIELD(areaPartRevealEffectAnimationTime).FIELD(areaPartRevealEffectFadeOutTime);
  type.FIELD(areaProgressbarAnimationTime);
}
SETTINGS_SECTION(AreaProgressionSettings);

void AreaProgressionSettings::Initialize(int32_t levelCount, int32_t forceTotalAreaCount) {
  lastForceTotalAreaCount = forceTotalAreaCount;
  hasInitialized = true;
  const auto areaCount = static_cast<int32_t>(areas.size());
  // The smallest of three limits. The index can equal the number of areas, so index + 1 may be one
  // too many, and areaCount cuts it back.
  releasedAreaCount = std::min({GetLastReachableAreaIndex(levelCount) + 1, areaCount, forceTotalAreaCount});
  ConsoleLog::Info(fmt::format(
      "[AreaProgressionSettings.Initialize] reachableAreas.Count: {}, areas.Count: {}, forceTotalAreaCount: {}, "
      "forceUseAllAreas: {}",
      TotalAreaCount(), areaCount, forceTotalAreaCount, base::TextOf(forceUseAllAreas)));
}

// Keeps the limit that the downloads gave last. Before the first Initialize it does nothing, as
// that call will read the changed costs anyway.
void AreaProgressionSettings::ReinitializeForAbTest(int32_t levelCount) {
  if (hasInitialized) Initialize(levelCount, lastForceTotalAreaCount);
}

void AreaProgressionSettings::ForceUseAllAreas(bool isOn) {
  forceUseAllAreas = isOn && framework::BuildFlags::ShouldUseCheats;
}

// An override from the server may have shortened the list since.
int32_t AreaProgressionSettings::TotalAreaCount() const {
  const auto areaCount = static_cast<int32_t>(areas.size());
  return forceUseAllAreas ? areaCount : std::clamp(releasedAreaCount, 0, areaCount);
}

std::vector<AreaSettings> AreaProgressionSettings::GetAllAreas() const {
  return {areas.begin(), areas.begin() + TotalAreaCount()};
}

std::vector<AreaSettings> AreaProgressionSettings::GetUnreleasedAreas() const {
  return {areas.begin() + TotalAreaCount(), areas.end()};
}

// The reference points into the list, so it holds only until the list changes. A negative index or
// an empty range throws, because there is no last area to fall back on.
const AreaSettings& AreaProgressionSettings::Get(int32_t index) const {
  const int32_t count = TotalAreaCount();
  if (index < 0 || count == 0) throw base::ArgumentOutOfRangeError(fmt::format("There is no area {}", index));
  if (index < count) return areas[index];
  ConsoleLog::Warning(fmt::format(
      "[AreaProgressionSettings.Get] Area-index ({}) was not downloaded. ReachableAreas.Count is {}. Returning last "
      "reachable area-index ({})",
      index, count, count - 1));
  return areas[count - 1];
}

// With costs 10, 20, 30 and 25 levels, the sums are 10 and 30. The first is below 25 and the
// second is not, so the answer is index 1. With 30 levels it is still 1, because an area that
// takes the very last energy leaves none to begin the next.
int32_t AreaProgressionSettings::GetLastReachableAreaIndex(int32_t levelCount) const {
  int64_t sum = 0;
  int32_t index = 0;
  for (const AreaSettings& area : areas) {
    sum += area.TotalCost();
    if (sum >= levelCount) break;
    ++index;
  }
  return index;
}

// False also when the levels pay for more than the whole list: three areas give at most index 3,
// so 4 are needed and 3 are there.
bool AreaProgressionSettings::IsLastReachableAreaIndexAvailable(int32_t levelCount) const {
  const int32_t needed = GetLastReachableAreaIndex(levelCount) + 1;
  const bool isAvailable = needed == TotalAreaCount();
  ConsoleLog::Info(
      fmt::format("[AreaProgressionSettings.IsLastReachableAreaIndexAvailable] isLastReachableAreaIndexAvailable: {}, "
                  "lastReachableAreaIndex + 1: {}, reachableAreas.Count: {}",
                  base::TextOf(isAvailable), needed, TotalAreaCount()));
  return isAvailable;
}

}  // namespace areas
