/*
 * Fills the slots of the rewards popup and works out where they stand. A slot holds one item and
 * draws its picture, shadow and amount from it. The positions component picks the number of rows
 * that lets the rewards be largest, and takes both the scale and each place from those rows. So
 * the scale and all the places of one show must be asked for with the same count.
 */
#include "rewards/popup/reward_slots.h"

#include <fmt/core.h>

#include "engine/animation/tween.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "framework/guards.h"
#include "ui/helpers/entiva_utils.h"
#include "ui/items/item_icons.h"

namespace rewards {
namespace {

constexpr float labelFadeSeconds = 0.2f;

int ColumnsFor(int count, int rows) {
  // Rounds up, so that a last row may be short: 7 rewards in 2 rows need (7 + 1) / 2 = 4 columns.
  return (count + rows - 1) / rows;
}

}  // namespace

DESCRIBE(RewardsPopupReward) {
  type.FIELD(icon).FIELD(iconShadow).FIELD(amountLabel).FIELD(iconRoot).FIELD(vfx);
  type.FIELD(costGroup).FIELD(costIcon).FIELD(costLabel);
}
COMPONENT(RewardsPopupReward);

void RewardsPopupReward::Show(const rules::InventoryItem& newItem, ui::ItemFormat format) {
  // The new item is stored before the comparison. One equal to the item already held leaves
  // picture and text as they are.
  if (std::exchange(item, newItem) == newItem) return;
  const auto picture = Load<engine::Sprite>(ui::GetIconPath(item.Type).Path());
  icon->SetSprite(picture);
  iconShadow->SetSprite(picture);
  amountLabel->SetText(ui::Format(item, format));
}

void RewardsPopupReward::SetCostItem(const rules::InventoryItem& costItem) {
  costGroup->SetActive(true);
  costIcon->SetSprite(Load<engine::Sprite>(ui::GetIconPath(costItem.Type).Path()));
  costLabel->SetText(" " + ui::Format(costItem, ui::ItemFormat::PrefixPlus));
}

void RewardsPopupReward::SetAlphas(float ofIcon, float ofLabel) {
  iconRoot->Get<engine::CanvasGroup>()->SetAlpha(ofIcon);
  ui::SetAlpha(*amountLabel, ofLabel);
}

void RewardsPopupReward::Burst() {
  MovablePart().SetLocalScale(0);
  vfx->SetActive(true);
  engine::Tweens::Fade(*amountLabel, 0, labelFadeSeconds);
}

DESCRIBE(RewardsPopupPositions) {
  type.FIELD(cell).FIELD(largestScale);
}
COMPONENT(RewardsPopupPositions);

float RewardsPopupPositions::ScaleFor(int count, int rows) const {
  const engine::Vec2 share =
      engine::UiTransform::Of(*this).Size() / (cell * engine::Vec2(ColumnsFor(count, rows), rows));
  return std::min({largestScale, share.x, share.y});
}

int RewardsPopupPositions::RowsFor(int count) const {
  int best = 1;
  for (int rows = 2; rows <= count; ++rows) {
    // Only a truly larger scale wins, so a tie keeps the fewer rows.
    if (ScaleFor(count, rows) > ScaleFor(count, best)) best = rows;
  }
  return best;
}

engine::Vec3 RewardsPopupPositions::GetWorldPosition(int count, int index) const {
  framework::Guard::Against.NegativeOrZero(count, "count");
  framework::Guard::Against.Negative(index, "index");
  if (index >= count) {
    throw base::ArgumentOutOfRangeError("index",
                                        fmt::format("Index is out of range. Index ={}; Count ={}", index, count));
  }
  const int rows = RowsFor(count);
  const int columns = ColumnsFor(count, rows);
  const int row = index / columns;
  const int inThisRow = std::min(columns, count - row * columns);
  // Counted in half cells to keep the numbers whole: three in a row stand at -2, 0 and 2, four at
  // -3, -1, 1 and 3. Of two rows the first is at 1 and the second at -1.
  const engine::Vec2 halfCells(2 * (index % columns) - (inThisRow - 1), rows - 1 - 2 * row);
  return Place().ToWorld({halfCells * cell * ScaleFor(count, rows) / 2.0f, 0});
}

}  // namespace rewards
