#pragma once

#include <functional>
#include <memory>
#include <string>

#include "telemetry/gui_ids_fwd.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Label;
}
namespace session {
struct EndGameData;
}
namespace ui {
class InventoryItemView;
class StateRoot;
}  // namespace ui

namespace rewards {

class LoseStreakPopupController;
class RewardTray;
struct Loss;

// Asks whether the player really wants to quit or retry, and shows what a win would have paid. Features join in through
// `LoseFeature`.
class LosePopupController : public ui::OstrelPopupController {
 public:
  using Action = std::function<void()>;

  static void Describe(base::Describing<LosePopupController>& type);

  // `continueAction` gives the level up; `backAction` runs for the back button only, not for the other ways out.
  static engine::Ref<LosePopupController> Show(std::shared_ptr<session::EndGameData> data, Action continueAction = {},
                                               Action backAction = {});
  // Of the popup that is open, if one is.
  static void ClearContinueAction();
  static std::string GetLosePopupPath(const session::EndGameData& data);

  void SetContinueAction(Action action) { continueAction = std::move(action); }

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void ShowImpl();
  void UpdateLabels();
  void UpdateRewards();
  void AddLoss(const Loss& loss);
  void OnBackButtonPressed();
  void OnContinueButtonPressed();
  bool IsRetry() const;
  std::string ButtonDetails() const;
  void Track(telemetry::GuiElement element) const;

  engine::Ref<engine::SceneObject> popupGO;
  engine::Ref<LoseStreakPopupController> loseStreakPopupController;
  engine::Ref<engine::Label> headerText;
  engine::Ref<engine::Label> coinsAmount;
  engine::Ref<engine::Button> backButton;
  engine::Ref<engine::Button> continueButton;
  engine::Ref<engine::Button> panelButton;
  engine::Ref<RewardTray> levelRewards;
  engine::Ref<RewardTray> extraRewards;
  engine::Ref<ui::InventoryItemView> questRewardTooltip;
  engine::Ref<ui::StateRoot> betupStamp;
  engine::Ref<engine::Label> stampLabel;

  std::shared_ptr<session::EndGameData> endGameData;
  Action continueAction;
  Action abortAction;
  bool isBackButtonClicked = false;
};

}  // namespace rewards
