#include "session/level_session_service.h"

#include "session/core_scene_root.h"
#include "session/duvedodoz_logic.h"
#include "session/level_dialogs.h"

namespace session {

framework::IAsync<> LevelSessionService::PlayNextLevel(std::shared_ptr<levels::StartingGameOptions> options) {
  return CoreSceneRoot::OpenCoreSceneAndPlayNextLevel(std::move(options));
}

IRunningLevel* LevelSessionService::RunningLevel() const {
  return CoreSceneRoot::TryGetDuvedodozLogic();
}

int64_t CurrentGameRoundId() {
  const DuvedodozLogic* logic = CoreSceneRoot::TryGetDuvedodozLogic();
  return logic ? logic->GameRoundId() : GameRoundIdOfOpenWinPopup();
}

}  // namespace session
