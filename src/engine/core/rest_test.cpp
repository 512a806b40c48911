/*
 * Checks what disturbs the rest by building effects or tweens, running time on and asking Rest:
 * what has an end disturbs while it runs, while endless effects and mere waits don't.
 */
#include "engine/core/rest.h"

#include "engine/animation/tween.h"
#include "engine/core/transform.h"
#include "engine/testing/engine_fixture.h"
#include "engine/testing/finger.h"

namespace engine {
namespace {

using RestTest = EngineTest;

TEST_F(RestTest, IsDisturbedByWhatComesToAnEndAndNotByWhatGoesOnForEver) {
  const std::pair<std::string_view, bool> cases[] = {
      {"Thing +ClipPlayer\n  clip Turn 1 loop start\n    angle 0 360", false},
      {"Thing +ClipPlayer\n  clip Turn 1 start\n    angle 0 360", true},
      {"Thing +Animator\n  clip Turn 1 start\n    angle 0 360", true},
      {"Thing +Timeline\n  timeline 1 start\n    angle 0 360", true},
      {"Thing +Particles rate=60 loop", false},
      {"Thing +Particles burst=9", true},
  };
  for (const auto& [thing, disturbs] : cases) {
    SCOPED_TRACE(thing);
    const Ref<SceneObject> built = Build(thing);
    Run(0.5f);
    // Half a second in, a clip of one second is still running; after two more seconds even the
    // finite cases have ended.
    EXPECT_EQ(Rest::IsDisturbed(), disturbs);
    Run(2);
    EXPECT_FALSE(Rest::IsDisturbed());
    built->DestroyNow();
  }

  const Ref<SceneObject> coin = Build("Coin");
  const Tween breath = Tweens::Scale(coin->Place(), 2.0f, 1).Loop(Tween::forever, true);
  // This wait is still pending at the last check, 2 s on, so it shows that waiting alone doesn't
  // disturb.
  const Tween pause = Tweens::After(5, {});
  Run(0.5f);
  EXPECT_FALSE(Rest::IsDisturbed());
  // The sequence pauses until 1 s and moves until 2 s, so the check after 0.5 s meets the pause
  // and the one after 1.5 s the move.
  Tweens::Sequence().Pause(1).Append(Tweens::Move(coin->Place(), {5, 0, 0}, 1));
  Run(0.5f);
  EXPECT_FALSE(Rest::IsDisturbed());
  Run(1);
  EXPECT_TRUE(Rest::IsDisturbed());
}

TEST_F(RestTest, IsDisturbedForAWhileByTheFinger) {
  Finger::Tap({5, 5});
  Run(1);
  // The effect of a tap lasts beyond 1 s but is over by 3 s.
  EXPECT_TRUE(Rest::IsDisturbed());
  Run(2);
  EXPECT_FALSE(Rest::IsDisturbed());
}

}  // namespace
}  // namespace engine
