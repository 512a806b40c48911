/*
 * Checks the throw generator with real simulations, and its parts with small cases worked out by
 * hand. The seeds are fixed. The cases for the resting side, the replay and the collider sit close
 * to the thresholds, so a change to one of those constants shows up here.
 */
#include <gmock/gmock.h>

#include "base/errors.h"
#include "die_recorder/animation_generator.h"
#include "die_recorder/falling_die.h"

namespace die_recorder {
namespace {

using dice::DiceAnimationData;
using engine::Vec3;

TEST(DieRecorder, ANewThrowFallsBouncesAndLiesFlatInTime) {
  DiceRollAnimationGenerator generator(77);
  generator.animationCount = 2;
  dice::DiceRollAnimationSettings settings;
  // One empty animation is there already, so a count of 2 leaves a single throw to make.
  settings.animations.resize(1);
  ASSERT_EQ(generator.Generate(settings), 1);

  const dice::DiceAnimation& made = settings.animations.back();
  EXPECT_GT(made.duration, 1.5f);
  EXPECT_LE(made.duration, 2.0f);
  EXPECT_EQ(made.data.front().position, 0);
  // The first sample is at the origin, and the centre comes to rest half an edge above the floor.
  EXPECT_NEAR(made.data.back().position, FallingDie::dropHeight, 0.1f);
  EXPECT_GT((made.data.back().rotation * made.normal).z, 0.99f);
  EXPECT_TRUE(std::ranges::any_of(made.data, &DiceAnimationData::collision));
}

TEST(DieRecorder, ParametersThatCannotWorkAreAnErrorThatCountsTheReasons) {
  DiceRollAnimationGenerator generator(1);
  // Falling 2.5 at 9.81 takes about 0.71 seconds, so the die is still in the air when the time is
  // up. Each of the 1000 attempts therefore fails on timing, before the flatness is looked at.
  generator.animationTime = 0.5f;
  dice::DiceRollAnimationSettings settings;
  EXPECT_THAT([&] { generator.Generate(settings); },
              testing::ThrowsMessage<base::Error>(testing::EndsWith("\n - too long: 1000\n - unstable: 0")));
}

TEST(DieRecorder, ADieThatLeansByNineDegreesLiesOnNoSide) {
  // The cosine of 8 degrees is 0.9903 and passes 0.99, while that of 9 degrees is 0.9877 and
  // doesn't.
  EXPECT_EQ(TestRotation(engine::AngleAxis(90 + 8, {1, 0, 0})), Vec3(0, 1, 0));
  EXPECT_EQ(TestRotation(engine::AngleAxis(90 + 9, {1, 0, 0})), std::nullopt);
}

TEST(DieRecorder, AReplayBlendsItsSamplesAndHearsAHitThatALongFrameSkips) {
  dice::DiceAnimation animation;
  animation.data = {{.time = 0},
                    {.time = 1, .position = 2},
                    {.time = 2, .position = 4, .collision = true},
                    {.time = 3, .position = 3},
                    {.time = 4, .position = 4}};
  // A quarter of the way from position 0 to position 2.
  EXPECT_FLOAT_EQ(animation.Get(0.25f, 0.1f).position, 0.5f);
  // A time past the end holds the last sample.
  EXPECT_FLOAT_EQ(animation.Get(9, 0.1f).position, 4);
  EXPECT_TRUE(animation.Get(1.5f, 0.1f).collision);
  EXPECT_FALSE(animation.Get(2.5f, 1).collision);
  EXPECT_TRUE(animation.Get(2.5f, 2).collision);
}

TEST(DieRecorder, ALastingContactCountsAgainOnlyIfItIsFarAndHard) {
  DiceCollider collider;
  const auto counts = [&](std::vector<Vec3> points, float impulse) {
    collider.OnContact(points, impulse);
    return collider.TryConsumeCollision();
  };
  // The first touch counts even without force, and its middle, the origin, becomes the reference.
  EXPECT_TRUE(counts({{-1, 0, 0}, {1, 0, 0}}, 0));
  // Hard but near: 0.81 isn't above the squared distance of 1.
  EXPECT_FALSE(counts({{0.9f, 0, 0}}, 9));
  EXPECT_FALSE(counts({{2, 0, 0}}, 3));
  // Still measured from the origin, because the refused contacts didn't move the reference.
  EXPECT_TRUE(counts({{2, 0, 0}}, 5));
  EXPECT_FALSE(counts({}, 0));
  // The empty step before this one cleared the reference, so the same spot counts as a new touch
  // without any force.
  EXPECT_TRUE(counts({{2, 0, 0}}, 0));
}

}  // namespace
}  // namespace die_recorder
