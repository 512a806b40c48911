#pragma once

#include "engine/animation/curve.h"
#include "framework/utilities/ranges.h"

// Distances are in the units of the burst's effect: a hundred of a canvas.
namespace ui {

struct BurstSettings {
  static void Describe(base::Describing<BurstSettings>& type);

  // The share of its speed that a particle loses in a second.
  framework::RangeFloat Friction{0, 1};
  framework::RangeFloat StartSpeed{5, 10};
  framework::RangeFloat StartExtraVerticalSpeed{5, 10};
};

struct GravitateSettings {
  static void Describe(base::Describing<GravitateSettings>& type);

  // From the burst's start until a particle sets out for the end point.
  framework::RangeFloat Delay{3, 4};
  framework::RangeFloat Duration{1, 1};
  engine::Curve Easing = {{0, 0}, {1, 1}};
  // Over the eased progress.
  engine::Curve VerticalOffsetOverNormalizedTime = {{0, 0}, {0.5f, -10}, {1, 0}};
  framework::RangeFloat VerticalOffsetMultiplier{1, 1};
};

struct CloudBurstGravitateSettings {
  static void Describe(base::Describing<CloudBurstGravitateSettings>& type);

  BurstSettings Burst;
  GravitateSettings Gravitate;
  float ParticleLifetime = 0;
};

}  // namespace ui
