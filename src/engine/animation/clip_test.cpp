#include <gmock/gmock.h>

#include "base/errors.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/core/transform.h"
#include "engine/sound/sound.h"
#include "engine/templates/template.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct ClipEar : Component {
  void Hear(std::string_view word) { heard += word; }
  std::string heard;
};
COMPONENT(ClipEar).Method<&ClipEar::Hear>("Hear");

struct ClipTest : EngineTest {
  template <class Player>
  Ref<Player> Make(const std::string& player, const std::string& blocks) {
    root = Build("Box world +ClipEar +" + player + "\n  Lid position=10,0\n  Glow off\n" + blocks);
    return root->Get<Player>();
  }
  float LidX() const { return root->Find("Lid")->Place().LocalPosition().x; }
  std::string& Heard() const { return root->Get<ClipEar>()->heard; }

  Ref<SceneObject> root;
};

TEST_F(ClipTest, KeysAreSpreadEasedAndRelative) {
  const auto player = Make<ClipPlayer>("ClipPlayer", R"(
  clip Open 4
    Lid:position.x by  0 8 2=4 InQuad 0  ease=Linear
    Glow:active  false 3=true)");
  for (const auto& [time, x] : {std::pair{0.5f, 14.0f}, {1.5f, 17.0f}, {2.9f, 12.2f}, {9.0f, 10.0f}}) {
    player->Show(time);
    EXPECT_NEAR(LidX(), x, 0.001f) << time;
    EXPECT_EQ(root->Find("Glow")->IsActive(), time >= 3) << time;
  }
}

TEST_F(ClipTest, APlayerFiresEachEventOnceFreezesWhenDisabledAndEnds) {
  const auto player = Make<ClipPlayer>("ClipPlayer", R"(
  clip Open 1
    event 1 Hear c
    event 0 Hear a
    sound 0.5 PLAY_LID
    event 0.5 Hear b)");
  player->SetSpeed(2);
  player->Play();
  Step(15);
  EXPECT_EQ(Heard(), "a");
  player->SetEnabled(false);
  Run(1);
  player->SetEnabled(true);
  Step();
  EXPECT_EQ(Heard(), "ab");
  EXPECT_EQ(Sound::Posted().back(), "PLAY_LID");
  Step(14);
  EXPECT_TRUE(player->IsPlaying());
  Step();
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(Heard(), "abc");
}

TEST_F(ClipTest, ALoopFiresInEveryRoundOfALongFrame) {
  Make<Animator>("Animator", "  clip Idle 0.1 loop start\n    event 0.05 Hear x");
  Step();
  Time::SetScale(18);
  Step();
  EXPECT_EQ(Heard(), "xxx");
}

TEST_F(ClipTest, AnAnimatorFollowsTriggersFlagsAndEnds) {
  const auto animator = Make<Animator>("Animator", R"(
  clip Idle 1 loop start on=open:false
  clip Shake 0.5 then=Idle reset from=Idle
    Lid:position.x  0 3
  clip Open 0.5 on=open
  clip Blink 0.2 layer=1)");
  animator->Set("open", true);
  animator->Trigger("Shake");
  animator->Trigger("Blink");
  Run(1);
  EXPECT_EQ(animator->State(), Key("Open"));
  EXPECT_EQ(animator->State(1), Key("Blink"));
  EXPECT_EQ(animator->NormalizedTime(), 1);

  animator->Set("open", false);
  Step(2);
  EXPECT_EQ(animator->State(), Key("Shake")) << "the trigger has waited for Idle";
  Run(0.6f);
  EXPECT_EQ(animator->State(), Key("Idle"));
  EXPECT_EQ(LidX(), 10);

  animator->Trigger("Shake");
  animator->Set("Shake", false);
  Step();
  EXPECT_EQ(animator->State(), Key("Idle"));
  root->DestroyNow();
  animator->Play("Open");
  EXPECT_EQ(animator->NormalizedTime(), 1);
}

TEST_F(ClipTest, ANegativeLayerSpeedRunsBackwardsFromTheGivenTime) {
  const auto animator = Make<Animator>("Animator", "  clip Flip 1\n    Lid:position.x 0 10 Linear");
  animator->Set("Layer0SpeedMultiplier", -2);
  animator->Play("Flip", 0, 0.8f);
  animator->Advance(0.1f);
  EXPECT_NEAR(LidX(), 6, 0.001f);
  Run(1);
  EXPECT_EQ(LidX(), 0);
}

struct TimelineTest : ClipTest {
  TimelineTest() {
    timeline->Stopped.AddListener([this] { Heard() += timeline->IsPlaying() ? "?" : "[stop]"; });
    timeline->Paused.AddListener([this] { Heard() += "[pause]"; });
    timeline->Signaled.AddListener([this](const std::string& name) { Heard() += name; });
  }

  Ref<Timeline> timeline = Make<Timeline>("Timeline", R"(
  timeline 3
    Lid:position.x  0 1=10 Linear
    marker 1.01 Tap pause
    signal 1.015 s
    track Extra
      event 0.5 Hear e
    track Guest bound
      position.y  0 30 Linear
    clip Outro 1 at=2
      Lid:position.x  20 30)");
};

TEST_F(TimelineTest, PausesExactlyAtItsMarkerAndStopsOnce) {
  timeline->Play();
  Run(2);
  EXPECT_EQ(Heard(), "e[pause]");
  EXPECT_EQ(timeline->Time(), timeline->Markers()[0].time);
  EXPECT_EQ(LidX(), 10);
  timeline->Play();
  Run(3);
  timeline->Stop();
  EXPECT_EQ(Heard(), "e[pause]s[stop]");
  EXPECT_EQ(LidX(), 30);
  EXPECT_EQ(timeline->FindClip("Outro")->start, 2);
}

TEST_F(TimelineTest, HoldsAtExactlyTheGivenEndWithMutedAndBoundTracks) {
  const Ref<SceneObject> guest = SceneObject::Create("Guest");
  timeline->Mute("Extra", true);
  timeline->Bind("Guest", guest);
  timeline->SetHold(true);
  timeline->Play();
  timeline->SetEnd(0.77);
  Run(2);
  EXPECT_TRUE(timeline->IsPlaying());
  EXPECT_EQ(timeline->Time(), 0.77);
  EXPECT_EQ(Heard(), "");
  EXPECT_NEAR(guest->Place().LocalPosition().y, 7.7f, 0.001f);

  timeline->SetInitialTime(timeline->Duration());
  timeline->Stop();
  EXPECT_EQ(Heard(), "[stop]");
  EXPECT_EQ(LidX(), 30);
}

TEST_F(ClipTest, TheCheckerNamesWhatLeadsNowhere) {
  const auto checked = Template::Parse(R"(Box world +ClipEar +Animator
  clip Open 1 then=Gone
    Nobody:angle 0 1
    event 0 Missing)");
  EXPECT_THAT(checked->Check(), ElementsAre(HasSubstr(":3"), HasSubstr("Missing"), HasSubstr("Gone")));
}

TEST_F(ClipTest, ABrokenClipIsRefusedWithItsLine) {
  for (const std::string clip : {"clip", "clip A -1", "clip A loop", "clip A 1 speed=0", "clip A 1 swing",
                                 "clip A 1\n    angle", "clip A 1\n    angle 0.5=1 0.2=2", "clip A 1\n    event 2 Hear",
                                 "clip A 1\n    angle 0 1 ease=Fast", "timeline\n    marker soon X"}) {
    EXPECT_THAT([&] { Template::Parse("Box world\n  " + clip, "box"); },
                testing::ThrowsMessage<base::InvalidDataError>(HasSubstr("box:")))
        << clip;
  }
}

}  // namespace
}  // namespace engine
