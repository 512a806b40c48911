#pragma once

#include <vector>

#include "contracts/economy/chest_type.h"
#include "contracts/settings.h"
#include "engine/animation/curve.h"
#include "framework/asset_path.h"

namespace rewards {

struct ChestRewardsVisualSettings {
  static void Describe(base::Describing<ChestRewardsVisualSettings>& type);

  economy::ChestType chestType{};
  framework::AssetPath closedChestTexture;
  framework::AssetPath openChestTexture;
};

// Every curve runs over a progress from 0 to 1.
struct RewardsPopupSettings : virtual base::Object {
  static void Describe(base::Describing<RewardsPopupSettings>& type);

  const ChestRewardsVisualSettings& GetVisualSettingsFor(economy::ChestType chestType) const;

  engine::Curve chestOffsetCurve;
  engine::Curve rewardsIntroLabelAlphaCurve;
  engine::Curve rewardsIntroIconAlphaCurve;
  engine::Curve rewardsOutroOffsetCurve;
  engine::Curve rewardsOutroEasing;
  engine::Curve rewardsOutroIconAlphaCurve;
  engine::Curve rewardsOutroLabelAlphaCurve;
  engine::Curve rewardsOutroScaleCurve;
  // The seconds over which the rewards set out, all together.
  float rewardsOutroDelay = 0;
  ChestRewardsVisualSettings defaultChest;
  std::vector<ChestRewardsVisualSettings> chestVisuals;
};

// A point on the way, pushed sideways by the curve's share of the way's length.
engine::Vec3 LerpWithOffset(const engine::Curve& curve, float progress, engine::Vec3 start, engine::Vec3 end);

}  // namespace rewards

SETTINGS_GETTER(RewardsPopupSettings, rewards::RewardsPopupSettings)
