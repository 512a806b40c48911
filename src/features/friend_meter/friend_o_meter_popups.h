#pragma once

#include "engine/animation/tween.h"
#include "kit/popup.h"
#include "kit/views/info_popup.h"

namespace engine {
class Label;
class Slider;
}  // namespace engine

namespace kit {
class RewardView;
class TimeTag;
}  // namespace kit

namespace friend_meter {

// One stage. Its states are Ahead, InHand, Reached, Claimable and Claimed.
class FriendOMeterMilestoneView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<FriendOMeterMilestoneView>& type);

  void InitMilestoneStage(int32_t stageIndex);
  // From the target before to its own.
  float Share() const;

 private:
  void ShowState();
  void ClaimReward();

  engine::Ref<engine::Label> target;
  engine::Ref<engine::Slider> progress;
  engine::Ref<engine::Label> progressWords;
  engine::Ref<engine::Button> claimButton;
  engine::Ref<kit::RewardView> prize;
  engine::Ref<engine::SceneObject> prizes;
  int32_t stage = 0;
};

class FriendOMeterPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<FriendOMeterPopup>& type);
  // The one that is open, if any.
  static engine::Ref<FriendOMeterPopup> Open();

  // The highest stage first.
  const std::vector<engine::Ref<FriendOMeterMilestoneView>>& Rows() const { return rows; }
  // Where the arrow stands, from 0 to 1.
  float GaugeFill() const;

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void ShowSeason();
  void SwingArrowTo(float fill);

  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Button> inviteButton;
  engine::Ref<engine::Label> count;
  engine::Ref<engine::SceneObject> arrow;
  engine::Ref<engine::SceneObject> stages;
  engine::Ref<FriendOMeterMilestoneView> row;
  std::vector<engine::Ref<FriendOMeterMilestoneView>> rows;
  engine::Tween swing;
};

class FriendOMeterInfoPopup final : public kit::InfoPopup {
 public:
  static void Describe(base::Describing<FriendOMeterInfoPopup>& type);
  static void Open();

 private:
  void OnOpened() override;
};

}  // namespace friend_meter
