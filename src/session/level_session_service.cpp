#include "session/level_session_service.h"

#include "rewards/win/level_win_popup_controller.h"
#include "session/core_scene_root.h"
#include "session/duvedodoz_logic.h"
#include "ui/popups/popup_manager.h"

namespace session {

framework::IAsync<> LevelSessionService::PlayNextLevel(std::shared_ptr<levels::StartingGameOptions> options) {
  return CoreSceneRoot::OpenCoreSceneAndPlayNextLevel(std::move(options));
}

IRunningLevel* LevelSessionService::RunningLevel() const {
  return CoreSceneRoot::TryGetDuvedodozLogic();
}

int64_t CurrentGameRoundId() {
  const DuvedodozLogic* logic = CoreSceneRoot::TryGetDuvedodozLogic();
  if (logic) return logic->GameRoundId();
  const auto win = ui::PopupManager::Instance().Find<rewards::LevelWinPopupController>();
  return win && win->EndGameData() ? win->EndGameData()->GameRoundId : 0;
}

}  // namespace session
