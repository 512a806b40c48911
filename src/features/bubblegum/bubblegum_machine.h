#pragma once

#include "ui/controls/ui_control.h"

namespace engine {
class ClipPlayer;
}  // namespace engine

namespace bubblegum {

// The machine gets emptier with each chest.
enum class BubblegumMachineAnimation {
  IdleFull,
  IdleAlmostFull,
  IdleAlmostEmpty,
  IdleEmpty,
  FullToAlmostFull,
  AlmostFullToAlmostEmpty,
  AlmostEmptyToEmpty,
  FullAnimation,
  AlmostFullAnimation,
  AlmostEmptyAnimation,
};

// It pours while the latest chest is unclaimed, runs if the total has changed since the last look, and else idles.
BubblegumMachineAnimation AnimationOnOpening(int32_t reachedMilestones, bool isLatestClaimed, bool hasTotalChanged);

// Goes on the template bubblegum/machine.
class BubblegumMachineController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<BubblegumMachineController>& type);

  void PlayAnimation(BubblegumMachineAnimation animation);
  // Silent and at rest, with the fill that it was heading for.
  void StopAnimationAndRewind();
  void Fade(float alpha);

 private:
  engine::Ref<engine::ClipPlayer> clips;
  engine::Ref<engine::SceneObject> flyingGum;
  BubblegumMachineAnimation current = BubblegumMachineAnimation::IdleFull;
};

}  // namespace bubblegum
