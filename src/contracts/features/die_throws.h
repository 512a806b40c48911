#pragma once
// The recorded throws of the dice board's die: the recorder writes them, and the game replays them. The die falls along
// +z, and the side whose normal ends along +z is the result.

#include <vector>

#include "base/describe_fwd.h"
#include "engine/math/vectors.h"

namespace dice {

struct DiceSide {
  static void Describe(base::Describing<DiceSide>& type);

  int32_t number = 0;
  // In the die's own frame.
  engine::Vec3 normal{};
};

struct DiceAnimationData {
  static void Describe(base::Describing<DiceAnimationData>& type);

  float time = 0;
  // Along z, in lengths of the die's edge.
  float position = 0;
  engine::Quat rotation = engine::noRotation;
  // A new contact began in this step.
  bool collision = false;
};

struct DiceAnimation {
  static void Describe(base::Describing<DiceAnimation>& type);

  // The pose at a time, and whether a frame of `delta` seconds that ends there is to sound a hit.
  DiceAnimationData Get(float time, float delta) const;

  float duration = 0;
  // The axis of the die that ended along +z.
  engine::Vec3 normal{};
  std::vector<DiceAnimationData> data{};
};

struct DiceRollAnimationSettings {
  static void Describe(base::Describing<DiceRollAnimationSettings>& type);

  std::vector<DiceSide> sides;
  std::vector<DiceAnimation> animations;
};

}  // namespace dice
