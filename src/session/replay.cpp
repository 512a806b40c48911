#include "session/replay.h"

#include "base/json.h"
#include "base/type.h"
#include "device/crashes/crash_attribute.h"
#include "levels/ftue_service.h"
#include "levels/level_provider.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "session/core_scene_root.h"
#include "session/duvedodoz_logic.h"

namespace session {
namespace {

using engine::Wait;
using scenes::OSceneManager;

constexpr float secondsBetweenMoves = 1;

base::Routine ReplayUserActions(std::shared_ptr<const ReplayData> replay) {
  const auto hasStarted = [] {
    const DuvedodozLogic* logic = CoreSceneRoot::TryGetDuvedodozLogic();
    return logic && logic->Simulator().HasStarted();
  };
  co_yield Wait::Until(hasStarted);
  co_yield Wait::Seconds(secondsBetweenMoves);
  for (const rules::UserAction& action : replay->UserActions) {
    const DuvedodozLogic* logic = CoreSceneRoot::TryGetDuvedodozLogic();
    if (!logic) co_return;
    action.Replay(logic->Simulator(), Services::Ftue().HasEgpEverBeenUsed());
    co_yield Wait::Seconds(secondsBetweenMoves);
  }
}

// The moves are made by the level's root, so that they stop when the level is left.
base::Routine ReplayFlow(std::shared_ptr<CoreSceneLevelData> level) {
  if (!OSceneManager::IsInMeta()) co_yield OSceneManager::LoadMetaAsync();
  const OSceneManager::Loading loading = OSceneManager::LoadCoreAsync(level);
  co_yield loading;
  if (!loading.IsSuccess()) co_return;
  if (const auto root = loading.Result().As<CoreSceneRoot>()) root->Start(ReplayUserActions(level->ReplayData));
}

}  // namespace

DESCRIBE(ReplayData) {
  type.FIELD(Seed).FIELD(LevelIndex).FIELD(LevelDataName).FIELD(UserActions);
}

std::string ReplayDataSerializer::Serialize(const ReplayData& data) {
  return base::ToJson(data);
}

ReplayData ReplayDataSerializer::Deserialize(std::string_view json) {
  return base::FromJson<ReplayData>(json, base::savedJson, "the replay");
}

bool ReplayUtilities::CanTakeReplay() {
  return CoreSceneRoot::TryGetDuvedodozLogic() != nullptr;
}

ReplayData ReplayUtilities::GetReplayForCurrentGame() {
  const DuvedodozLogic* logic = CoreSceneRoot::TryGetDuvedodozLogic();
  if (!logic) throw base::InvalidOperationError("Active game could not be found!");
  return {logic->Simulator().LevelData().Seed, Services::LevelProgression().LevelIndex(), logic->LevelData().Name,
          logic->Simulator().GetAllUserActions()};
}

std::string ReplayUtilities::GetJsonReplayForCurrentGame() {
  return ReplayDataSerializer::Serialize(GetReplayForCurrentGame());
}

std::optional<ReplayData> ReplayUtilities::TryGetReplayForCurrentGame() {
  if (!CanTakeReplay()) return std::nullopt;
  try {
    return GetReplayForCurrentGame();
  } catch (const std::exception& error) {
    framework::Log::Warning(std::string("TryGetReplayForCurrentGame: GetReplayData() threw, returning no replay. ") +
                            error.what());
    return std::nullopt;
  }
}

CoreSceneLevelData ReplayUtilities::GetLevelData(ReplayData data) {
  const auto level = levels::LevelProvider::LoadLevelData(data.LevelIndex);
  level->SetSeed(data.Seed);
  return {.LevelData = level,
          .StartingGameOptions = std::make_shared<levels::StartingGameOptions>(),
          .OnGameExit = [] { OSceneManager::LoadMetaAsync(); },
          .ReplayData = std::make_shared<ReplayData>(std::move(data))};
}

void ReplayUtilities::ReplayGame(ReplayData data) {
  const auto level = std::make_shared<CoreSceneLevelData>(GetLevelData(std::move(data)));
  Services::CoroutineRunner().StartCoroutine(ReplayFlow(level));
}

namespace {

const device::CrashAttribute levelSeed("LevelSeed", []() -> std::string {
  const std::optional<ReplayData> replay = ReplayUtilities::TryGetReplayForCurrentGame();
  return replay ? std::to_string(replay->Seed) : "NO_ACTIVE_GAME";
});

}  // namespace
}  // namespace session
