#pragma once

#include "rewards/hand_out/reward_handler.h"

namespace ui {
class StateRoot;
}

namespace stake {

// Stamps the stake on the win popup's panel, of which it is a child. Template: stake/win_stamp.
class BetupLevelWinController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<BetupLevelWinController>& type);

  // When the stamp has landed, the tiles count up from their base to what is paid.
  void PlayAnimations(int32_t multiplier, rewards::RewardEntries rewards);

 private:
  engine::Ref<ui::StateRoot> betupRoot;
  engine::Ref<engine::Label> stampLabel;
};

}  // namespace stake
