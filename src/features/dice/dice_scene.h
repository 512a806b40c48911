#pragma once

#include "features/dice/dice_board.h"
#include "features/dice/dice_displays.h"
#include "features/dice/die_animator.h"
#include "kit/event_scene.h"
#include "kit/views/info_popup.h"

namespace kit {
class TimeTag;
}
namespace ui {
class FadeComponent;
}

namespace dice {

class DiceRollInfoPopup final : public kit::InfoPopup {
 private:
  base::OptionalText TrackingDetails() const override { return {}; }
  void OnClosing(bool isCloseButtonClicked) override;
};

// Turns a press into a whole roll: the throw, the hops, a milestone on the way, and the prize of the last tile. The
// information sign and the way out wait for a roll to end.
class DiceRollSceneRoot final : public kit::EventScene {
 public:
  static void Describe(base::Describing<DiceRollSceneRoot>& type);
  // Absent in any other scene.
  static engine::Ref<DiceRollSceneRoot> Current();

  scenes::OstrelScene Scene() const override { return scenes::OstrelScene::DiceRoll; }
  bool IsRollButtonPressed() const { return isRolling; }
  bool IsAutoRolling() const { return isAutoRolling; }
  engine::Ref<engine::Button> RollButton() const { return rollButton; }

 private:
  void OnOpened() override;
  void OnUpdate(float seconds) override;
  void OnDisabled() override;
  void BindButtons();

  // Answers the number. Without a die it offers some.
  std::optional<int32_t> TryStartRoll();
  void OfferDice() const;
  base::Routine Roll(int32_t number);
  base::Routine Move(int32_t number);
  // Without `stops` the pawn only waits on the goal for a milestone's jump.
  base::Routine MovePawn(int32_t hops, bool stops);
  void AnnounceLap();
  void LandOn(int32_t tile);
  base::Routine PassMilestone(int32_t number);
  base::Routine ShowMilestoneReward();
  void UpdateSpeed() const;

  void ToggleAutoRoll();
  void StopAutoRoll(std::string_view reason);
  void SetAutoRolling(bool isOn);
  base::Routine AutoRoll();

  base::Routine ShowInfo();
  base::Routine Close();

  engine::Ref<DiceRollBoardController> tiles;
  engine::Ref<DiceRollPawnController> pawn;
  engine::Ref<DiceRollAnimator> die;
  engine::Ref<DiceRollProgressBar> progressBar;
  engine::Ref<DiceRollProgressWidget> progressWidget;
  engine::Ref<DiceRollGiftBoxController> giftBox;
  engine::Ref<DiceRollTileRewardView> tileReward;
  engine::Ref<engine::Animator> lapComplete;
  engine::Ref<engine::Label> lapSign;
  engine::Ref<engine::Button> rollButton;
  engine::Ref<engine::Button> autoRollButton;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Button> exitButton;
  // With the states Manual and Auto.
  engine::Ref<ui::StateRoot> controls;
  engine::Ref<engine::Label> diceCount;
  engine::Ref<engine::SceneObject> tapToContinue;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<ui::FadeComponent> coinsWidget;
  engine::Ref<ui::FadeComponent> albumsWidget;
  engine::Ref<ui::FadeComponent> dusk;

  engine::RoutineHandle autoRollLoop;
  engine::RoutineHandle infoFlow;
  bool isRolling = false;
  bool isAutoRolling = false;
  bool isTapToSpeedActive = false;
  bool isAtAMilestone = false;
  bool isClosingInProgress = false;
  bool isUnderAPopup = false;
};

}  // namespace dice
