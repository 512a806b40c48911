#pragma once

#include <optional>

#include "base/random.h"
#include "contracts/features/die_throws.h"

namespace die_recorder {

// Throws a simulated die until it comes to rest in time, and flat on a side.
class DiceRollAnimationGenerator {
 public:
  explicit DiceRollAnimationGenerator(int32_t seed) : random(seed) {}

  // Adds throws until there are `animationCount`, and answers how many. If a thousand attempts at one fail, that is an
  // error, and those before it stay.
  int32_t Generate(dice::DiceRollAnimationSettings& settings);
  // One throw that isn't recorded: the seconds until it lies quite still. Absent if it never does.
  std::optional<float> Play();

  // The spin, in radians a second.
  float force = 10;
  float gravity = 9.81f;
  // A throw may take half a second less, and no more.
  float animationTime = 2;
  // The steps from one sample to the next. Each bounce has one besides.
  int32_t animationFramerate = 3;
  int32_t animationCount = 10;

 private:
  dice::DiceAnimation GenerateUntilAccepted();
  std::optional<dice::DiceAnimation> GenerateAnimation();
  engine::Vec3 RandomSpin();

  base::Random random;
  // Why the attempts at the present throw have failed.
  int32_t timing = 0;
  int32_t unstable = 0;
};

// The axis of the die that points along +z, give or take 8.1 degrees.
std::optional<engine::Vec3> TestRotation(engine::Quat rotation);

}  // namespace die_recorder
