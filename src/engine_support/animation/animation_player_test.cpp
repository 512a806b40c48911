/*
 * Checks the easing curves, the windows of a sequence and the players, frame by frame. The
 * fixture's animations write how far they have come into value, from 0 to 1, and the tests read a
 * player's position there.
 */
#include "engine_support/animation/animation_player.h"

#include <gmock/gmock.h>

#include "engine/animation/tween.h"
#include "engine/core/time.h"
#include "engine/testing/engine_fixture.h"
#include "engine_support/animation/play_animation.h"

namespace engine_support {
namespace {

using base::TimeSpan;
using testing::DoubleNear;
using testing::ElementsAre;

struct AnimationPlayerTest : engine::EngineTest {
  TweenAnimation Lasting(double seconds) {
    return TweenAnimation([this](double now) { value = now; }, seconds);
  }

  engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("Host");
  engine::Component& host = object->Place();
  double value = -1;
  int finishes = 0;
};

TEST(TweenAnimation, EasingsMirrorAndOvershoot) {
  // 1 minus 0.5 cubed is 0.875. The bounce's ease-in at 0.25 is 1 minus its ease-out at 0.75,
  // which is 0.5.
  EXPECT_FLOAT_EQ(EasingFunctions::Cubic.EaseOut(0.5f), 0.875f);
  EXPECT_FLOAT_EQ(EasingFunctions::BounceEasing.EaseIn(0.25f), 0.5f);
  TweenAnimation tween;
  tween.EndValue = 10;
  tween.Easing = EasingFunctions::EaseOutBack.EaseOut;
  EXPECT_GT(tween.SampleValue(0.8f), 10);
  EXPECT_EQ(tween.SampleValue(1), 10);
}

TEST(TweenAnimation, ASequenceGivesEachItemItsOwnWindow) {
  std::vector<double> values(3);
  SequencedTweenAnimation<char> tween({'a', 'b', 'c'}, [&](char, int index, double value) { values[index] = value; });
  tween.StartDelayPerItem = TimeSpan::FromSeconds(0.1);
  tween.SetTotalDuration(TimeSpan::FromSeconds(0.5));
  tween.Seek(0.5f);
  // Two delays of 0.1 leave each item 0.3 of the 0.5 seconds. At 0.25 the items have run for 0.25,
  // 0.15 and 0.05.
  EXPECT_THAT(values, ElementsAre(DoubleNear(0.25 / 0.3, 1e-6), DoubleNear(0.5, 1e-6), DoubleNear(0.05 / 0.3, 1e-6)));
  tween.SetTotalDuration(TimeSpan::FromSeconds(0.1));
  tween.Seek(0.6f);
  EXPECT_THAT(values, ElementsAre(1, 1, 0));
}

TEST_F(AnimationPlayerTest, StopsResumesFinishesAndBeginsAgain) {
  Step();
  const StandAlonePlayer player = Start(Lasting(1), host);
  player->OnFinished([this] { ++finishes; });
  EXPECT_NEAR(value, 0.017, 1e-6) << "the first step is inside the call, in whole milliseconds";
  player->Stop();
  Run(1);
  player->Play();
  // The second spent stopped adds nothing: 0.034 is the first step of each Play, 0.017 twice.
  EXPECT_NEAR(value, 0.034, 1e-6);
  engine::Tweens::KillAll();
  Run(1.1f);
  player->OnFinished([this] { ++finishes; });
  EXPECT_EQ(value, 1);
  EXPECT_EQ(finishes, 2);

  player->Play();
  player->Stop();
  EXPECT_LT(value, 0.1);
  player->Finish();
  EXPECT_EQ(value, 1);
  // The first listener has heard both ends. The second was called at once and not kept, so the
  // count is 3 and not 4.
  EXPECT_EQ(finishes, 3);
}

TEST_F(AnimationPlayerTest, NeedsALivingActiveTarget) {
  const StandAlonePlayer orphan = Start(Lasting(1), host);
  object->SetActive(false);
  EXPECT_EQ(Start(Lasting(1), host)->State(), AnimationState::Stopped);
  EXPECT_THAT(TakeWarnings(), ElementsAre("Can not start coroutine on inactive target: Host"));
  object->DestroyNow();
  Run(2);
  EXPECT_NE(orphan->State(), AnimationState::Finished);
  // Without length, the first step inside Start already reaches the end.
  EXPECT_EQ(Start(Lasting(0))->State(), AnimationState::Finished);
}

TEST_F(AnimationPlayerTest, AnInlinePlayerFollowsTheTimeScale) {
  engine::Time::SetScale(3);
  const engine::RoutineHandle routine = host.Start(StartAndWait(Lasting(3)));
  // At three times the speed the 3 seconds last 1: after 0.9 it stands at 2.7, and after 1.05 it
  // is past the end.
  Run(0.9f);
  EXPECT_TRUE(routine.IsRunning());
  Run(0.15f);
  EXPECT_FALSE(routine.IsRunning());
  EXPECT_EQ(value, 1);
}

TEST_F(AnimationPlayerTest, AClipStepLastsAsLongAsItsClipAndStopsIt) {
  const auto player = Build("Box world +ClipPlayer\n  clip Show 1")->Get<engine::ClipPlayer>();
  const engine::RoutineHandle whole = host.Start(std::make_shared<PlayAnimation>(player, "Show"));
  Run(0.9f);
  EXPECT_TRUE(whole.IsRunning());
  Run(0.2f);
  EXPECT_FALSE(whole.IsRunning());
  // Stopping the routine early has to stop the clip with it.
  host.Start(std::make_shared<PlayAnimation>(player)).Stop();
  EXPECT_FALSE(player->IsPlaying());
}

}  // namespace
}  // namespace engine_support
