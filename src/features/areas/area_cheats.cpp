/*
 * Moves the player to a chosen area, by console commands on the home screen or by a play mode
 * preset. The commands share ChangeAreaAndShowIt, which changes the progress first and then has
 * the postcard redrawn from it. The preset has its numbers checked by CheckThePreset and sets the
 * area before the tasks, since the tasks are those of the current area.
 */
#include <algorithm>

#include "contracts/devtools/play_mode.h"
#include "engine_support/resources/resources.h"
#include "features/areas/area_events.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "framework/console/command_set.h"

namespace areas {
namespace {

// Keeps the order of the areas, for SetEpisode uses a name's position as the area index.
std::vector<std::string> EpisodeNames() {
  std::vector<std::string> names;
  for (const AreaSettings& area : Settings::AreaProgression().GetAllAreas()) {
    names.push_back(engine_support::GetFileNameWithoutExtension(area.viewTempletPath));
  }
  return names;
}

void ChangeAreaAndShowIt(int32_t index) {
  // ChangeArea starts a fresh record, so even picking the current area clears its tasks. Reset
  // Tasks relies on this with index 0.
  Services::AreaProgression().ChangeArea(index);
  if (const auto postcard = AreaProgressionController::AtHome()) postcard->Refresh(true);
  Services::EventBus().Publish(AreaCompletedAnimationDoneEvent{});
}

std::string Episode() {
  return engine_support::GetFileNameWithoutExtension(Services::AreaProgression().CurrentArea().viewTempletPath);
}

void SetEpisode(std::string name) {
  const std::vector<std::string> names = EpisodeNames();
  // Of two equal names the first is taken. An unknown name gives the list's size as the index.
  ChangeAreaAndShowIt(static_cast<int32_t>(std::ranges::find(names, name) - names.begin()));
}

const framework::CommandSet cheats("AreaCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Dropdown("Areas", {{&Episode, &SetEpisode}, &EpisodeNames}).Order(61);
  add.Group("Cheats");
  add.Button("Reset Tasks", [] { ChangeAreaAndShowIt(0); }).Order(86).Guarded("ResetTaskProgressionButtonCallback");
});

void CheckThePreset(const devtools::CustomPlayModeSettings& wanted) {
  const auto areas = static_cast<int32_t>(Settings::Get<AreaProgressionSettings>().GetAllAreas().size());
  devtools::RequireInPreset("areaProgressionIndex", wanted.areaProgressionIndex, 0, areas - 1);
  devtools::RequireInPreset("areaTasksCompleted", wanted.areaTasksCompleted, 0, INT32_MAX);
}

void ApplyThePreset(const devtools::CustomPlayModeSettings& wanted) {
  AreaProgressionService& areas = Services::AreaProgression();
  // Must come first: ChangeArea checks its index against the total that this call sets up.
  areas.SetAvailableAreaCount(AreaProgressionSettings::noLimit);
  areas.ChangeArea(wanted.areaProgressionIndex);
  // ChangeTask takes the position of the last task to complete, not a count: 3 completed tasks
  // become position 2, and 0 becomes -1, which marks none.
  areas.ChangeTask(wanted.areaTasksCompleted - 1);
}

const devtools::PlayModeStep preset(90, &ApplyThePreset, &CheckThePreset);

}  // namespace
}  // namespace areas
