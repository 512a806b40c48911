#pragma once

#include <memory>

#include "contracts/session/end_game_data.h"
#include "scenes/scene_root.h"

namespace levels {
class StartingGameOptions;
}

namespace home {

class MetaUIController;

// The home screen: welcomes the player, hands out what the last level paid, and leads into the next.
class MetaSceneRoot final : public scenes::SceneRoot<session::EndGameData> {
 public:
  using Options = std::shared_ptr<levels::StartingGameOptions>;

  static void Describe(base::Describing<MetaSceneRoot>& type);

  scenes::OstrelScene Scene() const override { return scenes::OstrelScene::Meta; }
  engine::Ref<engine::Canvas> ScreenCanvas() const override { return screenCanvas; }
  engine::Ref<ui::HeaderController> Header() const override;
  engine::Ref<ui::CollectionPointController> CollectionPoint() const override;
  bool IsInIdleState() const override { return state == State::Idle; }
  engine::Ref<MetaUIController> UIController() const { return metaUIController; }

  bool ArrivedAfterGame() const { return data != nullptr; }
  bool LevelWon() const { return data && data->Reason == session::FinishedGameReasonType::Win; }
  bool LevelQuit() const { return data && data->Reason == session::FinishedGameReasonType::Quit; }

  // The entry has been paid for. Only the first call counts.
  void StartTransitionToCore(Options options);

 protected:
  base::Task<> Initialize(std::shared_ptr<session::EndGameData> levelJustLeft, scenes::OstrelScene oldScene) override;

 private:
  enum class State { None, InitializationFlow, Idle, TransitioningToCore };

  base::Routine InitializationFlow(base::TaskSource<> completion);
  base::Routine GameWonFlow();
  base::Routine GameQuitFlow();
  void PublishEndOfLevelRewardsGivenEvent() const;
  void OnStartButtonClicked();
  void OpenPlayPopupController();
  base::Routine TransitionToCoreFlow(Options options);

  engine::Ref<MetaUIController> metaUIController;
  engine::Ref<engine::Canvas> screenCanvas;
  // Together, the seconds that the connecting screen gets to cover the street.
  float fadeOutDelay = 1;
  float connectingScreenAnimationDuration = 1;

  std::shared_ptr<session::EndGameData> data;
  State state = State::None;
};

}  // namespace home
