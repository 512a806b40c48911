#pragma once
// What the scene shows of the way to the next milestone, and of a tile's prize.

#include "contracts/economy/single_reward.h"
#include "engine/animation/tween.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Animator;
class Camera;
class Image;
class Label;
class Slider;
}  // namespace engine
namespace ui {
class Localized;
class StateRoot;
}  // namespace ui

namespace dice {

// Counts the tiles of the first lap, and from then on the laps to the next milestone.
class DiceRollProgressWidget final : public engine::Component {
 public:
  static void Describe(base::Describing<DiceRollProgressWidget>& type);

  void UpdateProgress(int32_t tile);

 private:
  engine::Ref<engine::Slider> progress;
  engine::Ref<ui::Localized> words;
};

// A segment for each milestone. Each is a dice/segment.
class DiceRollProgressBar final : public ui::UiControl {
 public:
  static void Describe(base::Describing<DiceRollProgressBar>& type);

  void Init();
  void UpdateProgress();

 private:
  void ShowTooltip(int32_t milestone, engine::Vec3 place) const;

  std::vector<engine::Ref<engine::SceneObject>> progression;
  engine::Ref<ui::Localized> roundText;
};

// The gift of the next milestone, which tells what it holds at a tap. Its states are the milestones' numbers.
class DiceRollGiftBoxController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<DiceRollGiftBoxController>& type);

  void ShowNextGiftBox();
  void OpenGiftBox();

 private:
  void OnCreated() override;
  void ShowTooltip() const;

  engine::Ref<ui::StateRoot> stateRoot;
  engine::Ref<engine::Animator> animator;
  int32_t milestone = 1;
};

// A prize rises from its tile to the middle of the screen. Dice fly on to their counter.
class DiceRollTileRewardView final : public engine::Component {
 public:
  static void Describe(base::Describing<DiceRollTileRewardView>& type);

  // It takes the place of one that is still shown.
  void ShowReward(engine::Vec3 worldPosition, const economy::SingleReward& reward);
  bool IsPlaying() const { return rewardSequence.IsPlaying(); }

 private:
  void AppendFlightToTheCounter();

  engine::Ref<engine::Camera> worldCamera;
  engine::Ref<engine::Camera> uiCamera;
  engine::Ref<engine::CanvasGroup> rewardNotification;
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> amountLabel;
  engine::Ref<engine::SceneObject> burstVFX;
  engine::Ref<engine::Transform> diceCounter;
  engine::TweenSequence rewardSequence;
};

// Dice that a tile has paid count from here on.
void ShowAllDice();

}  // namespace dice
