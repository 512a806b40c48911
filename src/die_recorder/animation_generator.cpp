/*
 * Produces die throws by simulating them with random spins and throwing away those that don't fit.
 * Generate fills the settings up to the wanted count, and for each missing throw it repeats whole
 * simulations until one ends in time and flat on a side. The counters of rejected attempts are
 * shared between these methods and end up in the error text. Play uses the same random numbers,
 * but only measures how long a throw lasts.
 */
#include "die_recorder/animation_generator.h"

#include <fmt/core.h>

#include <array>
#include <cmath>

#include "base/errors.h"
#include "die_recorder/falling_die.h"

namespace die_recorder {
namespace {

using dice::DiceAnimation;
using engine::Vec3;

constexpr int32_t mostAttempts = 1000;
constexpr float timeTolerance = 0.5f;
constexpr float flatEnough = 0.99f;
// Higher than for the preview, so a recording ends while the die may still have a little motion
// left.
constexpr float recordingSleepThreshold = 0.5f;
constexpr float previewSleepThreshold = 0.1f;
// A minute of simulated time, at 60 steps a second.
constexpr int32_t mostPreviewSteps = 3600;

const std::array<Vec3, 6> directions{{{0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}}};

}  // namespace

std::optional<Vec3> TestRotation(engine::Quat rotation) {
  for (const Vec3 direction : directions) {
    // The z of a turned unit vector is the cosine of its angle to +z. Two axes can't both exceed
    // 0.99, so the order of `directions` doesn't matter.
    if ((glm::normalize(rotation) * direction).z > flatEnough) return direction;
  }
  return {};
}

int32_t DiceRollAnimationGenerator::Generate(dice::DiceRollAnimationSettings& settings) {
  int32_t added = 0;
  // Throws that are already there count: with 7 present and 10 wanted, 3 are added, and with 10 or
  // more none. Each is stored as soon as it is accepted, so an error later on leaves it in place.
  for (; std::ssize(settings.animations) < animationCount; ++added) {
    settings.animations.push_back(GenerateUntilAccepted());
  }
  return added;
}

DiceAnimation DiceRollAnimationGenerator::GenerateUntilAccepted() {
  // Reset for each throw, so the error speaks only of the one that failed.
  timing = 0;
  unstable = 0;
  for (int32_t attempt = 0; attempt < mostAttempts; ++attempt) {
    if (std::optional<DiceAnimation> accepted = GenerateAnimation()) return *std::move(accepted);
  }
  throw base::Error(fmt::format(
      "Unable to generate animation: too many attempts, check parameters\n - too long: {0}\n - unstable: {1}", timing,
      unstable));
}

std::optional<DiceAnimation> DiceRollAnimationGenerator::GenerateAnimation() {
  FallingDie die(gravity, recordingSleepThreshold, RandomSpin());
  std::vector<dice::DiceAnimationData> samples(1);
  float elapsed = 0;
  for (int32_t step = 1; !die.IsSleeping() && elapsed <= animationTime; ++step) {
    die.Step();
    elapsed += FallingDie::stepSeconds;
    // Asked at each step, so a bounce marks the sample of its own step. With a sample every 3
    // steps, a hit at step 7 gives samples at 6, 7 and 9. The rate must not be 0, as it is a
    // divisor.
    const bool collision = die.TryConsumeCollision();
    if (collision || step % animationFramerate == 0)
      samples.push_back({elapsed, die.Depth(), die.Rotation(), collision});
  }
  // With a time of 2 seconds, a throw of 1.4 or of 2.1 seconds is refused and one of 1.6 is kept.
  if (elapsed > animationTime || animationTime - elapsed >= timeTolerance) {
    ++timing;
    return {};
  }
  const std::optional<Vec3> normal = TestRotation(die.Rotation());
  if (!normal) {
    ++unstable;
    return {};
  }
  return DiceAnimation{elapsed, *normal, std::move(samples)};
}

std::optional<float> DiceRollAnimationGenerator::Play() {
  FallingDie die(gravity, previewSleepThreshold, RandomSpin());
  for (int32_t step = 1; step <= mostPreviewSteps; ++step) {
    die.Step();
    if (die.IsSleeping()) return static_cast<float>(step) * FallingDie::stepSeconds;
  }
  return {};
}

Vec3 DiceRollAnimationGenerator::RandomSpin() {
  // An even height and an even angle spread the axes evenly over the sphere. The radius makes the
  // vector's length 1 before it is scaled by `force`: a z of 0.6 gives a radius of 0.8.
  const float z = base::NextFloat(random, -1, 1);
  const float around = base::NextFloat(random, 0, 2 * engine::pi);
  const float radius = std::sqrt(1 - z * z);
  return force * Vec3(radius * std::cos(around), radius * std::sin(around), z);
}

}  // namespace die_recorder
