/*
 * Adds reward tiles to a node, scales the node to its room after each addition, and staggers their
 * entrance.
 */
#include "rewards/widgets/reward_tray.h"

#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"

namespace rewards {

constexpr float secondsBetweenTiles = 0.12f;

DESCRIBE(RewardTray) {
  type.FIELD(tile).FIELD(room).FIELD(rows);
}
COMPONENT(RewardTray);

engine::Ref<RewardController> RewardTray::AddTile() {
  Owner().SetActive(true);
  tiles.push_back(engine::Instantiate(tile, &Owner()));
  Fit();
  return tiles.back();
}

void RewardTray::Fit() {
  // Rounds up, so that the last tiles get a column: 5 tiles in 2 rows need (5 + 2 - 1) / 2 = 3.
  if (const auto grid = Get<engine::Grid>()) grid->SetColumns((static_cast<int>(tiles.size()) + rows - 1) / rows);
  // The size read next is only right after the layout is rebuilt.
  engine::LayoutGroup::RebuildBelow(Owner());
  const engine::Vec2 share = room / engine::UiTransform::Of(*this).Size();
  // Never enlarges: a width of 1200 in a room of 900 gives 0.75.
  Place().SetLocalScale(std::min({1.0f, share.x, share.y}));
}

void RewardTray::Present(float delay) {
  for (const engine::Ref<RewardController>& each : tiles) {
    each->PopIn(delay);
    delay += secondsBetweenTiles;
  }
}

}  // namespace rewards
