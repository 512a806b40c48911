#pragma once

#include <memory>
#include <vector>

#include "contracts/session/core_scene_level_data.h"
#include "contracts/session/level_views.h"
#include "scenes/scene_manager.h"
#include "scenes/scene_root.h"
#include "session/win_booking.h"

namespace board {
class MatController;
}

namespace rewards {
class LosePopupController;
}

namespace session {

class DuvedodozLogic;
class DuvedodozLogicController;

// The root of the level scene. It sets the level up, and leads on from its end: to the rewards, home, or into the level
// again. Every play of a level has a scene of its own. Fields: duvedodozLogicController, screenCanvas.
class CoreSceneRoot final : public scenes::SceneRoot<CoreSceneLevelData> {
 public:
  using Options = std::shared_ptr<levels::StartingGameOptions>;

  static void Describe(base::Describing<CoreSceneRoot>& type);

  // A level that cannot be read or dealt is logged as an error, and the game returns home.
  static scenes::OSceneManager::Loading OpenCoreSceneAndPlayNextLevel(Options options);
  // Null outside the level scene, and before its deal.
  static DuvedodozLogic* TryGetDuvedodozLogic();

  scenes::OstrelScene Scene() const override { return scenes::OstrelScene::Core; }
  engine::Ref<engine::Canvas> ScreenCanvas() const override;
  engine::Ref<ui::HeaderController> Header() const override;
  engine::Ref<ui::CollectionPointController> CollectionPoint() const override;
  board::MatController& Mat() const;

 protected:
  base::Task<> Initialize(std::shared_ptr<CoreSceneLevelData> data, scenes::OstrelScene oldScene) override;
  void OnCreated() override;
  void OnLateUpdate(float seconds) override;

 private:
  using Outcome = std::shared_ptr<EndGameData>;

  DuvedodozLogic& Logic() const;
  std::vector<engine::Ref<ILevelView>> Views() const;

  base::Task<> OpenLevel();
  base::Task<> StartGameFromLevelData();
  void SetBackgroundMat() const;
  void AnnounceStart(int32_t levelIndex) const;

  void OnGameFinished(const Outcome& data);
  engine::Ref<rewards::LosePopupController> AskBeforeGivingUp(const Outcome& data,
                                                              void (CoreSceneRoot::*giveUp)(const Outcome&));
  void OnWindowClosing(bool& isHeldOpen);
  void OnPopupOpened(engine::SceneObject& popup) const;
  void Book(const Outcome& data);
  void Celebrate();
  void Quit(const Outcome& data);
  void Retry(const Outcome& data);
  void CloseTheGame(const Outcome& data);
  base::Task<> RetryFlow(Outcome data);
  void StartTransitionToCore(Options options);
  void StartTransitionToMeta(Outcome data);

  engine::Ref<DuvedodozLogicController> duvedodozLogicController;
  engine::Ref<engine::Canvas> screenCanvas;
  std::shared_ptr<CoreSceneLevelData> startupData;
  bool isLiveSolverPresent = false;
  bool isWinCheated = false;
  BookedWin win;
  bool isLeaving = false;
  // Opened by an attempt to close the window.
  engine::Ref<rewards::LosePopupController> farewell;
};

}  // namespace session
