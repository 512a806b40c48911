#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <vector>

#include "contracts/progression/task_id.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"

namespace areas {

using progression::TaskId;

struct AreaProgressionUserData {
  static void Describe(base::Describing<AreaProgressionUserData>& type);

  bool IsTaskCompleted(const std::string& id) const;
  int32_t CompletedTasksCount() const { return static_cast<int32_t>(CompletedTasks.size()); }
  void MarkAsCompleted(const std::string& id);

  int32_t AreaIndex = 0;
  // Of that area, in the order in which they were done.
  std::vector<std::string> CompletedTasks = {};
};

struct TaskDefinition {
  static void Describe(base::Describing<TaskDefinition>& type);

  std::string id;
  // In energy. An experiment may ask another: see AreaSettings::CostOf.
  int32_t cost = 0;
  std::vector<std::string> dependsOn = {};
};

struct AreaSettings {
  static void Describe(base::Describing<AreaSettings>& type);

  int32_t TotalTaskCount() const { return static_cast<int32_t>(tasks.size()); }
  // An error if it has no such task.
  const TaskDefinition& GetTaskDefinition(const TaskId& id) const;
  int32_t CostOf(const TaskDefinition& task) const;
  int64_t TotalCost() const;
  // The last of the list is the final task: whatever it depends on, it shows when it alone is left.
  bool IsReadyToBeShown(const TaskDefinition& task, const AreaProgressionUserData& data) const;

  std::string TasksTitleKey() const { return translationKeyBase + ".Title0"; }
  std::string NameTranslationKey() const { return translationKeyBase + ".Title1"; }
  std::string SubNameTranslationKey() const { return translationKeyBase + ".Title2"; }
  std::string TranslationKeyOf(const TaskDefinition& task) const { return translationKeyBase + "." + task.id; }

  // Tracking and the sound settings know it by this.
  std::string name;
  std::string translationKeyBase;
  framework::AssetPath viewTempletPath;
  std::vector<TaskDefinition> tasks = {};
};

// An area is reachable if its pictures are on the device, and the levels pay enough energy to begin it.
class AreaProgressionSettings : public base::Object {
 public:
  static constexpr int32_t noLimit = std::numeric_limits<int32_t>::max();

  static void Describe(base::Describing<AreaProgressionSettings>& type);

  // Until this, none is reachable.
  void Initialize(int32_t levelCount, int32_t forceTotalAreaCount);
  bool HasInitialized() const { return hasInitialized; }
  // How many the downloads have last said to be on the device.
  int32_t AvailableAreaCount() const { return lastForceTotalAreaCount; }
  // The experiment has changed the levels and some costs.
  void ReinitializeForAbTest(int32_t levelCount);
  // A developer's switch: every area is reachable.
  void ForceUseAllAreas(bool isOn);

  // Of the reachable ones.
  int32_t TotalAreaCount() const;
  int32_t ReleasedAreaCount() const { return releasedAreaCount; }
  std::vector<AreaSettings> GetAllAreas() const;
  std::vector<AreaSettings> GetUnreleasedAreas() const;
  // Beyond the reachable areas it warns, and answers the last of them.
  const AreaSettings& Get(int32_t index) const;
  bool IsEndOfContentArea(int32_t index) const { return TotalAreaCount() - 1 == index; }

  // The number of areas if the levels pay more than all of them cost.
  int32_t GetLastReachableAreaIndex(int32_t levelCount) const;
  bool IsLastReachableAreaIndexAvailable(int32_t levelCount) const;

  int32_t maxTasksVisibleInPopup = 2;
  AreaSettings endOfContentArea;
  std::vector<AreaSettings> areas;
  // What flies from a new part to a progress bar. All three times are seconds.
  framework::AssetPath areaPartRevealEffect;
  float areaPartRevealEffectAnimationTime = 0.6f;
  float areaPartRevealEffectFadeOutTime = 0.2f;
  float areaProgressbarAnimationTime = 0.5f;

 private:
  int32_t releasedAreaCount = 0;
  int32_t lastForceTotalAreaCount = noLimit;
  bool hasInitialized = false;
  bool forceUseAllAreas = false;
};

}  // namespace areas

SETTINGS_GETTER(AreaProgression, areas::AreaProgressionSettings)
