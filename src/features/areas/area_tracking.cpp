/*
 * Reports what the player sees and finishes in the areas, and checks the energy against the levels
 * won. Two rows send themselves when a task or an area is completed; the other reports are
 * functions for callers. TrackTasksViewed saves the visible tasks, and the completion row reads
 * them later, so the popup's report has to come before the payment. TrackEnergyMismatch also keeps
 * a saved flag, which tells a balance that has gone wrong from one that was not yet seen to be
 * right.
 */
#include "features/areas/area_tracking.h"

#include <fmt/format.h>

#include "base/type.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/payments/payments.h"
#include "economy/settings/economy_settings.h"
#include "engine/platform/app.h"
#include "features/areas/area_progression_service.h"
#include "player_data/saves/player_data_service.h"
#include "sdk/host/identity_provider.h"
#include "telemetry/details.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/joined.h"
#include "telemetry/tracking_rows.h"

namespace areas {

struct AreaProgressionErrorsData : framework::IClientOnlyData, framework::IVersionSpecificData {
  static void Describe(base::Describing<AreaProgressionErrorsData>& type);

  // Set at the first good balance and not set back here, so later mismatches all carry the
  // AfterGoodBalance ending.
  bool UserHadGoodBalance = false;
};

DESCRIBE(AreaProgressionErrorsData) {
  type.FIELD(UserHadGoodBalance);
}

namespace {

using telemetry::Generic;
using telemetry::Joined;

constexpr std::string_view visibleTasksKey = "visibleTasksTrackingString";

int32_t LevelOrdinal() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

std::vector<std::string> IdsOf(const std::vector<TaskDefinition>& tasks) {
  std::vector<std::string> ids;
  for (const TaskDefinition& task : tasks) ids.push_back(task.id);
  return ids;
}

// Reads the area and its counts when the event arrives, so the event must be published after the
// task is recorded and paid, but before the player moves on. Otherwise the row would name the next
// area and count its tasks.
const telemetry::TrackingRow taskCompleted([](const TaskCompletedEvent& event) {
  const AreaProgressionService& areas = Services::AreaProgression();
  Generic("postcard", "task_completed")
      .With({areas.CurrentArea().name, event.TaskId.Id, telemetry::GetSavedTrackingData(visibleTasksKey)})
      .With({areas.CompletedTasksCount(), areas.TotalTaskCount(), event.Cost, Energy(), LevelOrdinal()})
      .Track(Services::Tracking());
});

// Both names come with the event, so this row does not depend on which area is current. Types and
// amounts are two lists in the same order, to be matched by position.
const telemetry::TrackingRow areaCompleted([](const AreaCompletedEvent& event) {
  const std::vector<economy::SingleReward> prize = Settings::Economy().GetPostcardReward(event.AreaIndex);
  Generic("postcard", "postcard_completed")
      .With({event.FinishedAreaName, event.NewAreaName, LevelOrdinal(), Joined(prize, &economy::SingleReward::type),
             Joined(prize, &economy::SingleReward::amount)})
      .Track(Services::Tracking());
});

}  // namespace

// The record holds the tasks of the current area alone. For an earlier area all of its tasks are
// therefore taken as done, and for a later one none.
void TrackAreaViewed(int32_t viewedIndex) {
  const AreaProgressionService& areas = Services::AreaProgression();
  const AreaSettings& area = areas.GetArea(viewedIndex);
  std::vector<std::string> done;
  if (viewedIndex < areas.AreaIndex()) done = IdsOf(area.tasks);
  if (viewedIndex == areas.AreaIndex()) done = areas.GetData().CompletedTasks;
  framework::ConsoleLog::Info(fmt::format("Area carousel viewed: {}. Tasks completed: {}", area.name, done.size()));
  Generic("postcard", "postcard_viewed")
      .With({area.name, Joined(done), done.size(), area.TotalTaskCount(), Energy(), LevelOrdinal()})
      .With({viewedIndex > areas.AreaIndex() ? "locked" : "unlocked"})
      .Track(Services::Tracking());
}

void TrackTasksViewed() {
  const AreaProgressionService& areas = Services::AreaProgression();
  const std::string visible = Joined(IdsOf(areas.GetVisibleTasks()));
  telemetry::SaveTrackingData(visibleTasksKey, visible);
  Generic("postcard", "tasks_viewed")
      .With({areas.CurrentArea().translationKeyBase, visible, areas.CompletedTasksCount(), areas.TotalTaskCount()})
      .With({Energy(), LevelOrdinal()})
      .Track(Services::Tracking());
}

void TrackEnergyMismatch(const AreaProgressionService& areas) {
  int64_t spentBefore = 0;
  // AreaExist ends the sum at the last reachable area. With a saved index of 40, GetArea would
  // answer that last area for each index beyond it, and its cost would be added many times.
  for (int32_t index = 0; index < areas.AreaIndex() && areas.AreaExist(index); ++index) {
    spentBefore += areas.GetArea(index).TotalCost();
  }
  int64_t spentNow = 0;
  const AreaSettings& area = areas.CurrentArea();
  for (const TaskDefinition& task : area.tasks) {
    if (areas.GetData().IsTaskCompleted(task.id)) spentNow += area.CostOf(task);
  }
  const int64_t total = spentBefore + spentNow + Energy();
  // The index counts from 0, so it equals the wins: a player at level 13 has won 12.
  const int32_t levelsWon = Services::LevelProgression().LevelIndex();
  // Rounds may have paid energy, too.
  const bool isGood = Services::LevelProgression().HasReachedEndOfContent() ? total >= levelsWon : total == levelsWon;

  const auto errors = Services::PlayerData().GetPersistedData<AreaProgressionErrorsData>();
  const bool wasGood = errors.Value().UserHadGoodBalance;
  // Writes the flag only the first time, so a balance that stays good does not change the save at
  // each check.
  if (isGood) {
    if (!wasGood) errors.Modify([](AreaProgressionErrorsData& data) { data.UserHadGoodBalance = true; });
    return;
  }
  // With 11 energy accounted for, 12 levels won and a good balance before, this gives
  // UserHasLessEnergyThanLevelProgressionAfterGoodBalance. The name is what reports are found by,
  // and the test looks it up whole.
  const std::string trigger = fmt::format("UserHas{}EnergyThanLevelProgression{}", total < levelsWon ? "Less" : "More",
                                          wasGood ? "AfterGoodBalance" : "");
  Generic("AreaProgressionError", trigger, 2)
      .With({engine::App::Version(), total, levelsWon, areas.AreaIndex(), spentBefore, spentNow, Energy()})
      .With({Services::Identity().IsStrongAccount()})
      .Track(Services::Tracking());
}

}  // namespace areas
