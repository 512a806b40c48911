#pragma once

#include <vector>

#include "contracts/progression/area_content.h"
#include "contracts/services.h"
#include "features/areas/area_progression_settings.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "rules/economy/currency.h"

namespace areas {

// The kind of economy::OwedReward that an area's last task leaves behind.
inline constexpr char owedAreaReward[] = "AreaCompleted";

// The player's way through the areas: each win pays one energy, and energy pays the tasks.
// Publishes TaskCompletedEvent and AreaCompletedEvent (contracts/features/feature_events.h).
class AreaProgressionService final : public framework::StartingService,
                                     public progression::IAreaContent,
                                     private framework::ServiceWithPersistedData<AreaProgressionUserData> {
 public:
  AreaProgressionService(framework::Persisted<AreaProgressionUserData> saved, framework::IEventBus& bus);

  const AreaProgressionUserData& GetData() const { return Data(); }
  int32_t AreaIndex() const override;
  int32_t AreaOrdinal() const { return AreaIndex() + 1; }
  std::string AreaName(int32_t index) const;
  int32_t CompletedAreaCount() const override { return AreaIndex() + (AllAreasCompleted() ? 1 : 0); }
  void SetAvailableAreaCount(int32_t count) override;

  bool AreaExist(int32_t index) const { return index >= 0 && index < settings.TotalAreaCount(); }
  const AreaSettings& GetArea(int32_t index) const { return settings.Get(index); }
  const AreaSettings& CurrentArea() const { return GetArea(AreaIndex()); }
  bool IsLastArea() const { return settings.IsEndOfContentArea(AreaIndex()); }

  int32_t TotalTaskCount() const { return CurrentArea().TotalTaskCount(); }
  int32_t CompletedTasksCount() const { return Data().CompletedTasksCount(); }
  // From 0 to 1.
  float AreaProgress() const;
  bool AreAllTasksCompleted() const { return CompletedTasksCount() >= TotalTaskCount(); }
  bool AllAreasCompleted() const { return AreAllTasksCompleted() && IsLastArea(); }

  std::vector<TaskDefinition> GetVisibleTasks() const { return GetVisibleTasks(CurrentArea()); }
  // By the player's record, whichever area is asked about.
  std::vector<TaskDefinition> GetVisibleTasks(const AreaSettings& area) const;
  // The visible ones that the player can pay. None while the player's own area is out of reach.
  std::vector<TaskDefinition> TasksReadyForCompletion() const { return TasksReadyForCompletion(CurrentArea()); }
  bool HasTasksReadyForCompletion(const AreaSettings& area) const { return !TasksReadyForCompletion(area).empty(); }
  rules::Currency GetCost(const TaskId& id) const;
  // The last level is won, and the energy pays for nothing more there.
  bool ShouldShowEndOfContentPostcard(const AreaSettings& area) const;

  // Pays and records it in one step. An area's last task also moves on, and notes the area's rewards as owed.
  // An error, with nothing changed, if it is done already, too dear, or not of an area that can be played.
  void CompleteTask(const TaskId& id);
  void ChangeArea(int32_t newAreaIndex);
  void ResetProgression() { ChangeArea(0); }
  // For developers: the current area's tasks up to that position are done, and the others are not.
  void ChangeTask(int32_t position);

  // Says so if the levels pay for areas that are not on the device: once in a popup, and then in toasts.
  void EvaluateToShowDownloadRemotePostcardsPopup();

 protected:
  base::Routine Start() override;

 private:
  std::vector<TaskDefinition> TasksReadyForCompletion(const AreaSettings& area) const;
  void FinishArea();
  void ChangeAreaOnNewContent();
  void CheckEnergyOnceSynced();

  AreaProgressionSettings& settings = Settings::AreaProgression();
  framework::IEventBus& bus;
  base::Subscription variantChanges;
  base::Subscription inventorySync;
  bool hasShowDownloadRemotePostcardsPopup = false;
};

// What tasks are paid with.
int64_t Energy();

}  // namespace areas

SERVICE_GETTER(AreaProgression, areas::AreaProgressionService)
