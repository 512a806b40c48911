/*
 * Checks easings, curves, paths and tweens, the last on an object in a fixture that plays frames.
 * Callbacks made by Note append to one string, so the order of calls can be compared as text. The
 * expected numbers rest on frames of 1/60 second, with a new tween's first frame at time 0.
 */
#include "engine/animation/tween.h"

#include <gmock/gmock.h>

#include "base/errors.h"
#include "base/type.h"
#include "engine/core/time.h"
#include "engine/templates/values.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

struct TweenTest : EngineTest {
  auto Note(std::string word) {
    return [this, word] { heard += word; };
  }
  float X() const { return place.LocalPosition().x; }

  Ref<SceneObject> object = SceneObject::Create("Card");
  Transform& place = object->Place();
  std::string heard;
};

TEST(Easing, EveryEasingRunsFromZeroToOneWithoutAJump) {
  for (const Easing easing : base::ValuesOf<Easing>()) {
    for (float t = 0; t < 1 && easing != Easing::Step; t += 0.001f) {
      ASSERT_NEAR(Eased(easing, t), Eased(easing, t + 0.001f), 0.05f) << base::TextOf(easing) << " at " << t;
    }
  }
  EXPECT_FLOAT_EQ(Eased(Easing::InQuad, 0.5f), 0.25f);
  EXPECT_FLOAT_EQ(Eased(Easing::OutCubic, 0.5f), 0.875f);
  EXPECT_GT(Eased(Easing::OutBack, 0.7f), 1);
}

TEST(Curve, HasFlatTangentsAndKeepsItsEnds) {
  const Curve swing = {{0, 0}, {0.5f, -10}, {1, 2}};
  // A quarter of the way to the second key, flat tangents give 3 * 0.25^2 - 2 * 0.25^3 = 0.15625,
  // times -10.
  EXPECT_FLOAT_EQ(swing.At(0.125f), -1.5625f);
  EXPECT_EQ(swing.At(-1), 0);
  EXPECT_EQ(swing.At(7), 2);
  EXPECT_EQ(Curve().At(1), 0);
}

TEST(Curve, IsStraightIfItsLastWordSaysSoAndRefusesThatWordElsewhere) {
  Curve curve;
  const auto read = [&curve](std::string_view text) {
    ReadValue(base::TypeOf<Curve>(), &curve, ParseLines(text, "t")[0].items[0]);
  };
  read("[0,0 1,8 straight]");
  EXPECT_FLOAT_EQ(curve.At(0.25f), 2);
  EXPECT_THAT([&] { read("[0,0 straight\n 1,8]"); },
              testing::ThrowsMessage<base::Error>(testing::HasSubstr("t:2: expected nothing after straight")));
}

TEST(Path, EqualSharesAreEquallyLong) {
  const Path path({{0, 0, 0}, {10, 5, 0}, {100, 0, 0}});
  // The bound of 0.95 absorbs the rounding of the repeated 0.1, giving ten stretches. Distances
  // are straight while the path bends, hence the tolerance.
  for (float share = 0; share < 0.95f; share += 0.1f) {
    EXPECT_NEAR(glm::distance(path.PositionAt(share), path.PositionAt(share + 0.1f)), path.Length() / 10, 0.1f);
  }
  EXPECT_EQ(path.PositionAt(1), Vec3(100, 0, 0));
  EXPECT_EQ(Path({{1, 2, 3}, {1, 2, 3}}).TangentAt(0.5f), Vec3(0));
}

TEST_F(TweenTest, EndsAtItsTimeAndNoLongerPlaysInItsCallback) {
  Tween move = Tweens::Move(place, {8, 0, 0}, 0.5f).Delay(0.25f);
  move.Then([&] { heard = move.IsPlaying() ? "playing" : "ended"; });
  Step(10);
  // Ten frames reach 9/60 = 0.15 seconds, still within the delay, so the tween starts from 4.
  // Frame 31 is at 0.5 seconds, half of the move: OutQuad gives 0.75, and 4 + 4 * 0.75 = 7.
  place.SetLocalPosition({4, 0, 0});
  Step(21);
  EXPECT_NEAR(X(), 7, 0.001f) << "half way from where it stood after the delay, eased out";
  Step(14);
  EXPECT_EQ(heard, "");
  Step();
  EXPECT_EQ(heard, "ended");
  EXPECT_EQ(X(), 8);
  EXPECT_FALSE(Tweens::Any());
}

TEST_F(TweenTest, ASequenceKeepsItsOrderEvenInOneLongFrame) {
  Tweens::Sequence()
      .Call(Note("a"))
      .Append(Tweens::Move(place, {1, 0, 0}, 0.1f).Then(Note("c")))
      .Join(Tweens::After(0.05f, Note("d")))
      .Pause(0.1f)
      .Append(Tweens::Move(place, {5, 0, 0}, 0.1f))
      .Call(Note("e"))
      .Then(Note("f"));
  EXPECT_EQ(heard, "");
  Step();
  EXPECT_EQ(heard, "a");
  // One frame now lasts 100/60 seconds, longer than the whole sequence of 0.3. Here c is expected
  // before d although d is due earlier: both start together, and c was added first.
  Time::SetScale(100);
  Step();
  EXPECT_EQ(heard, "acdef");
  EXPECT_EQ(X(), 5);
}

TEST_F(TweenTest, LoopsThereAndBackAndRepeatsASequence) {
  Tweens::Move(place, {6, 0, 0}, 0.1f).Ease(Easing::Linear).Loop(2, true);
  Tweens::Sequence().Call(Note("x")).Pause(0.1f).Call(Note("y")).Loop(3);
  // Nine frames reach 8/60 seconds, or 1 1/3 rounds of 0.1: a third of the way back from 6 is 4.
  Step(9);
  EXPECT_NEAR(X(), 4, 0.001f);
  Run(1);
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(heard, "xyxyxy");
}

TEST_F(TweenTest, KillingIsSilentUnlessItCompletes) {
  Tweens::Move(place, {8, 0, 0}, 1).Then(Note("killed"));
  Step(5);
  const float reached = X();
  Tweens::KillOf(place);
  Run(2);
  EXPECT_EQ(X(), reached);

  Tweens::Sequence().Append(Tweens::Move(place, {3, 0, 0}, 1)).Then(Note("completed")).Kill(true);
  EXPECT_EQ(X(), 3);

  // The sequence isn't bound to the object, but its part is: destroying the object must end the
  // whole without calling back, and still finish Done.
  const Tween orphan = Tweens::Sequence().Append(Tweens::Scale(place, 2, 1)).Then(Note("orphan"));
  const base::Task<> done = orphan.Done();
  object->Destroy();
  Run(2);
  EXPECT_EQ(heard, "completed");
  EXPECT_TRUE(done.IsDone());
}

TEST_F(TweenTest, ACallbackMayKillEverythingOrFail) {
  Tweens::After(0, [] { throw std::runtime_error("broken"); });
  // Kills its own sequence from inside a callback; neither the next call nor the later tween may
  // be heard.
  Tweens::Sequence().Call(&Tweens::KillAll).Call(Note("same sequence"));
  Tweens::After(0, Note("later tween"));
  Step(2);
  EXPECT_EQ(heard, "");
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(TweenTest, APunchSwingsOutAndComesToRest) {
  Tweens::Punch(place, Vec3(0.5f), 1, 1, 0);
  // Frame 16 is at 0.25 seconds, the peak of the first half swing: 1 + 0.5 * 1 = 1.5.
  Step(16);
  EXPECT_NEAR(place.LocalScale().x, 1.5f, 0.001f);
  Run(1);
  EXPECT_EQ(place.LocalScale(), Vec3(1));
}

}  // namespace
}  // namespace engine
