#pragma once

#include <vector>

#include "contracts/economy/single_reward.h"
#include "ui/controls/list_view.h"

namespace engine {
class Animator;
class Label;
}  // namespace engine

namespace stickers {

// The label beside the play popup, with the packs of the coming level.
class StickerCollectionPlayWidget final : public ui::UiControl {
 public:
  static void Describe(base::Describing<StickerCollectionPlayWidget>& type);

  // It swings at each change, and is off without packs.
  void UpdateRewards(int32_t multiplier, const std::vector<economy::SingleReward>& rewards);

 private:
  engine::Ref<ui::ListView> packs;
  engine::Ref<engine::SceneObject> stake;
  engine::Ref<engine::Label> stakeNumber;
  engine::Ref<engine::Animator> animator;
};

}  // namespace stickers
