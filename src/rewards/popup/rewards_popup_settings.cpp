/*
 * Finds the pictures for a chest and bends the path on which things fly. The curves and the
 * chests' visuals are data, read by field.
 */
#include "rewards/popup/rewards_popup_settings.h"

#include <algorithm>

#include "base/type.h"

namespace rewards {

using engine::Vec3;

DESCRIBE(ChestRewardsVisualSettings) {
  type.FIELD(chestType).FIELD(closedChestTexture).FIELD(openChestTexture);
}

DESCRIBE(RewardsPopupSettings) {
  type.FIELD(chestOffsetCurve).FIELD(rewardsIntroLabelAlphaCurve).FIELD(rewardsIntroIconAlphaCurve);
  type.FIELD(rewardsOutroOffsetCurve).FIELD(rewardsOutroEasing).FIELD(rewardsOutroIconAlphaCurve);
  type.FIELD(rewardsOutroLabelAlphaCurve).FIELD(rewardsOutroScaleCurve).FIELD(rewardsOutroDelay);
  type.FIELD(defaultChest).FIELD(chestVisuals);
}
SETTINGS_SECTION(RewardsPopupSettings);

const ChestRewardsVisualSettings& RewardsPopupSettings::GetVisualSettingsFor(economy::ChestType chestType) const {
  const auto own = std::ranges::find(chestVisuals, chestType, &ChestRewardsVisualSettings::chestType);
  // A chest without an entry of its own gets the default one.
  return own != chestVisuals.end() ? *own : defaultChest;
}

Vec3 LerpWithOffset(const engine::Curve& curve, float progress, Vec3 start, Vec3 end) {
  const Vec3 way = end - start;
  const Vec3 across(way.y, -way.x, 0);
  // Start and end may coincide, and a zero vector can't be normalized.
  const Vec3 side = glm::length(across) > 1e-5f ? glm::normalize(across) : Vec3(0);
  // Makes level ways bow upwards in both directions: from the origin to (10, 0) or (-10, 0), a
  // curve value of 0.5 halfway lifts the point by 5.
  const float sign = (way.x >= 0) == (way.y >= 0) ? -1.0f : 1.0f;
  return start + engine::Clamp01(progress) * way + side * sign * glm::length(way) * curve.At(progress);
}

}  // namespace rewards
