#pragma once

#include "kit/popup.h"
#include "rewards/popup/rewards_popup.h"

namespace engine {
class Animator;
}
namespace kit {
class BundleView;
}

namespace troll_hunt {

// How the troll's chest is shown once it has been granted.
rewards::RewardsPopupOptions ChestWonOptions();

// After a win: the chest that is found and stolen, the troll who is caught, or the one who has got away.
class CatchTheTrollRewardsPopupController final : public kit::Popup {
 public:
  static void Describe(base::Describing<CatchTheTrollRewardsPopupController>& type);
  static engine::Ref<CatchTheTrollRewardsPopupController> Open();

  // The end of the theft's clip.
  void TriggerTrollTutorial();
  // The lesson's cue. The popup closes when he has gone.
  void TriggerTrollEscape();
  void OnTrollGone() { Close(); }

 private:
  void ShowTheHunt();
  void TriggerTrollGrab();
  void GrantRewards();

  engine::Ref<engine::Button> found;
  engine::Ref<engine::Animator> theft;
  engine::Ref<kit::BundleView> foundPrizes;
  engine::Ref<engine::SceneObject> won;
  engine::Ref<kit::BundleView> wonPrizes;
  engine::Ref<engine::Button> collectButton;
  engine::Ref<engine::SceneObject> lost;
  engine::Ref<engine::Button> doneButton;
  bool isGrabbed = false;
  bool isEscaping = false;
};

// The rules, and what the chest holds.
class CatchTheTrollInfoPopupController final : public kit::Popup {
 public:
  static void Describe(base::Describing<CatchTheTrollInfoPopupController>& type);
  static void Open();

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;

  engine::Ref<kit::BundleView> prizes;
  engine::Ref<engine::Button> doneButton;
};

}  // namespace troll_hunt
