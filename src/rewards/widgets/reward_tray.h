#pragma once

#include "rewards/hand_out/reward_controller.h"

namespace rewards {

// Holds tiles in the row or grid of its node, and shrinks so that they fit. It is switched off while it is empty.
// Fields: tile (a template), room (the most that it may measure), rows (the most that a grid has).
class RewardTray : public engine::Component {
 public:
  static void Describe(base::Describing<RewardTray>& type);

  engine::Ref<RewardController> AddTile();
  // Lets the tiles pop in one after another.
  void Present(float delay);

 private:
  void OnCreated() override { Owner().SetActive(false); }
  void Fit();

  engine::Ref<RewardController> tile;
  engine::Vec2 room{900, 300};
  int rows = 1;
  std::vector<engine::Ref<RewardController>> tiles;
};

}  // namespace rewards
