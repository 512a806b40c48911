#pragma once

#include "rewards/hand_out/reward_handler.h"

namespace rewards {

class RewardTray;
class TapToCollectController;

// A celebration in three parts that lies inside another view: it stands ready, shows the rewards, and after the tap
// hands them out. Template: `reward_celebration`, with the clips Part1 to Part3.
class GenericRewardPopupController : public ui::UiControl {
 public:
  using Amounts = base::OrderedMap<economy::RewardType, int32_t>;

  static void Describe(base::Describing<GenericRewardPopupController>& type);
  static float GetPart3Duration();

  void PlayAnimationPart1();
  framework::IAsync<> PlayAnimationPart2(const Amounts& rewards);
  base::Routine WaitForTapToContinue();
  base::Routine PlayAnimationPart3(const Amounts& rewards, std::function<void()> onCoinsAdded = {});

  void Hide() { Owner().SetActive(false); }
  void DestroyOwner() { Owner().Destroy(); }

 private:
  void OnCreated() override;
  void InitRewardControllersIfNeeded(const Amounts& rewards);

  engine::Ref<RewardTray> rewardsLayoutGroup;
  engine::Ref<engine::ClipPlayer> animationPlayer;
  engine::Ref<TapToCollectController> tapToCollectController;
  base::OrderedMap<economy::RewardType, engine::Ref<RewardController>> rewardControllersByRewardType;
  bool isClickedToContinue = false;
};

}  // namespace rewards
