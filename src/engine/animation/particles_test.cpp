/*
 * Plays small scenes frame by frame to check how long an emitter counts as playing, where trail
 * particles fly, and that markers and ends fall in the same frames with and without a window.
 * FramesOfAShow runs one scene and maps what happened to the frame it was first seen in; the last
 * test runs it twice and compares the maps.
 */
#include "engine/animation/particles.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <map>
#include <optional>

#include "engine/animation/clip_player.h"
#include "engine/animation/timeline.h"
#include "engine/animation/tween.h"
#include "engine/testing/engine_fixture.h"
#include "engine/window/window.h"

namespace engine {
namespace {

using ParticlesTest = EngineTest;

TEST_F(ParticlesTest, PlayUntilTheLastOfTheFamilyIsGone) {
  const auto sparks = Build(R"(Sparks world +Particles burst=5 rate=10 duration=1 life=0.5 start=false
  Smoke +Particles burst=1 life=2 duration=0 start=false)")
                          ->Get<Particles>();
  Step();
  EXPECT_FALSE(sparks->IsPlaying());
  sparks->Play();
  Run(0.35f);
  // The burst gives 5, and 10 per second over 0.35 s gives 3 whole ones more.
  EXPECT_EQ(sparks->Count(), 8);
  sparks->Stop();
  Run(1);
  EXPECT_EQ(sparks->Count(), 0);
  // The sparks lived 0.5 s, but the child's particle lives 2 s and keeps its parent playing.
  EXPECT_TRUE(sparks->IsPlaying());
  Run(1);
  EXPECT_FALSE(sparks->IsPlaying());
}

TEST_F(ParticlesTest, FlyAsTheFieldsSayAndStayBehindAsATrail) {
  const auto sparks =
      Build("Sparks world position=5,0 +Particles trail direction=0 spread=0 speed=10 life=9 maxCount=2")
          ->Get<Particles>();
  sparks->Emit(7);
  sparks->Place().SetPosition({100, 0, 0});
  Step(60);
  ASSERT_EQ(sparks->Count(), 2);
  // 60 frames are one second, so 5 + 10 * 1 = 15. Moving the node after the emission does not
  // carry a trail's particles along.
  EXPECT_NEAR(sparks->Alive()[1].position.x, 15, 0.01f);
}

std::map<std::string, int> FramesOfAShow(bool withWindow) {
  TestWorld world;
  std::optional<Window> window;
  if (withWindow) window.emplace("Show", 320, 180);
  const Ref<SceneObject> show = world.Build(R"(Show +Canvas +ClipPlayer +Timeline
  Coin +Image sprite=coin
  Sparks +Particles pictures=[coin] burst=9 speed=300 life=0.4 duration=0 start=false
  clip Turn 0.3 start
    Coin:angle  0 90
    event 0.2 Sparks:Play
  timeline 0.5 start
    Coin:position.x  0 300
    signal 0.25 Half)");
  std::map<std::string, int> frames;
  int frame = 0;
  // try_emplace keeps the first frame noted under a name, so later notes change nothing.
  const auto note = [&](const std::string& what) { frames.try_emplace(what, frame); };
  Tweens::Scale(show->Find("Coin")->Place(), 2, 0.1f).Then([&] { note("tween"); });
  show->Get<Timeline>()->Signaled.AddListener(note);
  show->Get<Timeline>()->Stopped.AddListener([&] { note("timeline"); });
  for (; frame < 50; ++frame) {
    world.Step();
    if (!show->Get<ClipPlayer>()->IsPlaying()) note("clip");
    if (show->FirstBelow<Particles>()->IsPlaying()) {
      note("event");
    } else if (frames.contains("event")) {
      note("burst");
    }
  }
  return frames;
}

TEST(Animation, MarkersAndEndsComeInTheSameFramesWithAndWithoutAWindow) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  const std::map<std::string, int> unseen = FramesOfAShow(false);
  // At 60 frames a second, 0.1 s is frame 6 and 0.25 s is frame 15.
  EXPECT_THAT(unseen, testing::IsSupersetOf(std::map<std::string, int>{
                          {"tween", 6}, {"event", 12}, {"Half", 15}, {"clip", 18}, {"timeline", 30}}));
  EXPECT_TRUE(unseen.contains("burst"));
  EXPECT_EQ(FramesOfAShow(true), unseen);
}

}  // namespace
}  // namespace engine
