#pragma once

#include <memory>

#include "contracts/session/end_game_data.h"
#include "kit/home/home_screen.h"
#include "scenes/scene_root.h"

namespace levels {
class StartingGameOptions;
}

namespace home {

class MetaUIController;

// The home screen: welcomes the player, hands out what the last level paid, and leads into the next.
class MetaSceneRoot final : public scenes::SceneRoot<session::EndGameData>, public kit::HomeScreen {
 public:
  using Options = std::shared_ptr<levels::StartingGameOptions>;

  static void Describe(base::Describing<MetaSceneRoot>& type);

  scenes::OstrelScene Scene() const override { return scenes::OstrelScene::Meta; }
  engine::Ref<engine::Canvas> ScreenCanvas() const override { return screenCanvas; }
  engine::Ref<ui::HeaderController> Header() const override;
  engine::Ref<ui::CollectionPointController> CollectionPoint() const override;
  bool IsInIdleState() const override { return state == State::Idle; }

  std::shared_ptr<session::EndGameData> Data() const override { return data; }
  bool IsInitialUI() const override;
  kit::ViewMode View() const override;
  void SetViewMode(kit::ViewMode view) override;
  void CanvasesEnabled(bool isEnabled) override;
  base::Subscription ClearButtonsAway() override;
  engine::Ref<kit::PlayButtonController> PlayButton() const override;
  engine::Ref<engine::UiTransform> CounterOf(rules::CurrencyType type) const override;
  engine::Ref<engine::SceneObject> WidgetAt(kit::HomePlace place) const override;
  bool Shows(kit::HomePlace place) const override;
  engine::Ref<engine::SceneObject> AddWidget(kit::HomePlace place, const std::string& templet) override;
  void Run(base::Routine routine) override { Start(std::move(routine)); }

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
  base::Routine OpenPlayPopupAfterFeatures();
  void OpenPlayPopupController();
  base::Routine TransitionToCoreFlow(Options options);

  engine::Ref<MetaUIController> metaUIController;
  engine::Ref<engine::Canvas> screenCanvas;
  // Together, the seconds that the connecting screen gets to cover the street.
  float fadeOutDelay = 1;
  float connectingScreenAnimationDuration = 1;

  std::shared_ptr<session::EndGameData> data;
  State state = State::None;
  bool isOnTheWayToPlay = false;
  // From the press of a play button until the play popup stands.
  base::Subscription queueHold;
};

}  // namespace home
