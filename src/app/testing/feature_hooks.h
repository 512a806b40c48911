#pragma once
// What a feature adds to the screens of others.

#include <optional>
#include <vector>

#include "rewards/hand_out/reward_controller.h"
#include "rewards/lose/lose_popup_controller.h"
#include "rewards/play/stake_icon.h"

namespace app {

// What the stake widget would show at that place.
inline std::optional<economy::RewardType> StakeIconAt(rewards::StakeIconOrder order) {
  for (const rewards::StakeIcon* icon : rewards::StakeIcon::All()) {
    if (icon->order == order) return icon->shown();
  }
  return {};
}

// The amounts of the features' tiles, while the game asks whether to give up the level.
inline std::vector<int32_t> AmountsAtRisk() {
  std::vector<int32_t> amounts;
  const auto tray = engine::SceneObject::FindFirst<rewards::LosePopupController>()->Owner().Find("ExtraRewards");
  for (const auto& tile : tray->Below<rewards::RewardController>()) amounts.push_back(tile->Amount());
  return amounts;
}

}  // namespace app
