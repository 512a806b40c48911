/*
 * Tests the animation helpers against small scenes that are built from text and then moved on with
 * Step, Run and RunUntil. Callbacks are counted in a field of the fixture, which googletest
 * creates anew for each test, so the count starts at 0. The expected times follow from clip
 * lengths, speeds and delays, and the checks sit just before and just after the moment when
 * something should end.
 */
#include <gmock/gmock.h>

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine_support/testing/game_fixture.h"
#include "ui/animation/animated_texts.h"
#include "ui/animation/animation_extensions.h"
#include "ui/animation/animator_helper.h"
#include "ui/animation/cuedeck_extensions.h"
#include "ui/animation/game_speed_service.h"
#include "ui/animation/particle_effect.h"
#include "ui/animation/streak_reward_cards_animator.h"
#include "ui/animation/ui_animations_helper.h"

namespace ui {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

struct AnimationHelpersTest : engine_support::GameTest {
  auto Count() {
    return [this] { ++calls; };
  }
  // The later marker is listed first, so the sections come out right only if markers are sorted by
  // time. Value rises by 2 a second, from 0 to 8 over 4 seconds.
  static Ref<Timeline> Show() {
    return Build(R"(Show +Timeline +Image +ImageMaterialAnimation
  timeline 4
    marker 2.5 Late
    marker 1 Early
    :ImageMaterialAnimation.Value  0 8 Linear)")
        ->Get<Timeline>();
  }

  int calls = 0;
};

TEST_F(AnimationHelpersTest, ATimelineIsPlayedSectionBySection) {
  const Ref<Timeline> show = Show();
  EXPECT_EQ(GetTimelineRangeBetweenMarkers(*show, -1), (TimelineRange{0, 1}));
  EXPECT_EQ(GetTimelineRangeBetweenMarkers(*show, 1), (TimelineRange{2.5, 4}));
  EXPECT_THROW(GetMarker(*show, 2), base::ArgumentOutOfRangeError);

  // Section 0 runs from 1 to 2.5, so it is still going after 1.4 seconds and held at its end after
  // 2.4. There the material's number is 2.5 * 2 = 5.
  const RoutineHandle middle = StartRoutine(PlaySequenceInBetweenMarkersCoroutine(show, 0));
  const RoutineHandle settled = StartRoutine(WaitUntilSettled(show));
  Run(1.4f);
  EXPECT_TRUE(middle.IsRunning() && settled.IsRunning());
  Run(1);
  EXPECT_FALSE(middle.IsRunning() || settled.IsRunning());
  EXPECT_EQ(show->Get<Image>()->SharedMaterial()->Get("_Clip"), 5);

  // An unknown marker means the end of the timeline: from 2.5 to 4 takes 1.5 seconds, just within
  // the limit of 1.6.
  const RoutineHandle rest = StartRoutine(PlayToMarkerAndWait(show, "Never"));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Failed to find marker with name: Never")));
  EXPECT_TRUE(RunUntil([&] { return !rest.IsRunning(); }, 1.6f));
  EXPECT_EQ(show->Time(), 4);
}

TEST_F(AnimationHelpersTest, ACompletionComesOnceAtTheFirstPauseOrStop) {
  const Ref<Timeline> show = Show();
  Play(*show, Count());
  // This pause uses up the completion, so the later run to the end adds no second call.
  show->Pause();
  show->Play();
  Run(5);
  EXPECT_EQ(calls, 1);
}

// At speed 2 the clip of 1 second takes 0.5. After 12 steps, or 0.2 seconds, it is turned round at
// 0.4 of its length, so the way back takes about 12 steps too: still pending after 10, done after
// 14. Only that run calls back, because the speed of 0 is refused and the other two runs are
// killed.
TEST_F(AnimationHelpersTest, ACardAnimationThatIsTurnedRoundGoesBackFromWhereItIs) {
  const auto animator = Build("Card world +Animator\n  clip Flip 1")->Get<Animator>();
  AnimatorHelper helper;
  helper.Init(animator, &animator->Place(), {});
  const auto play = [&](PlaybackDirection direction, float x, float speed) {
    helper.PlayAnimationAndGoToPosition(0, "Flip", direction, Count(), true, false, {x, 0, 0}, noRotation, 1, speed);
  };
  play(PlaybackDirection::Forward, 9, 0);
  EXPECT_FALSE(helper.HasPendingAnimation(0));
  play(PlaybackDirection::Forward, 9, 2);
  Step(12);
  play(PlaybackDirection::Backward, -1, 2);
  // The start is worked out from the fixed-step clock, which can lag behind the frames, hence the
  // wide tolerance.
  EXPECT_NEAR(animator->NormalizedTime(), 0.4f, 0.041f);
  EXPECT_EQ(animator->Parameter("Layer0SpeedMultiplier"), -2);
  Step(10);
  EXPECT_TRUE(helper.HasPendingAnimation(0));
  Step(4);
  EXPECT_FALSE(helper.HasPendingAnimation(0));
  EXPECT_EQ(animator->Place().Position().x, -1);
  EXPECT_EQ(animator->NormalizedTime(), 0);

  play(PlaybackDirection::Forward, 9, 2);
  helper.KillAllTweens();
  Run(1);
  EXPECT_TRUE(helper.HasPendingAnimation(0));
  EXPECT_EQ(calls, 1);
}

// At three times the speed, 1.5 seconds pass in about 30 steps and the clip's 3 seconds in about
// 60. The clip's own speed of 5 doesn't shorten the wait, and the call with a duration of 0 is
// never counted.
TEST_F(AnimationHelpersTest, ClipsAreStretchedAndAwaitedAtTheGamesSpeed) {
  const Ref<SceneObject> box = Build("Box world +ClipPlayer +Animator\n  clip Open 3 speed=5");
  GameSpeedService speed;
  speed.SetGameSpeed(GameSpeed::FAST);
  Play(*box->Get<ClipPlayer>(), 0, {}, Count());
  Play(*box->Get<ClipPlayer>(), 1.5f, {}, Count());
  const base::Task<> open = PlayTrigger(*box->Get<Animator>(), "Open");
  Step(30);
  EXPECT_EQ(calls, 0);
  Step(28);
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(open.IsDone());
  Step(4);
  EXPECT_TRUE(open.IsDone());
  Time::SetScale(0);
  EXPECT_EQ(speed.GetGameSpeed(), GameSpeed::FAST);
}

TEST_F(AnimationHelpersTest, AnEffectEmitsOnlyOnRequestAndATrailOnlyWhileMoving) {
  const auto effect = Build("Pop world +ParticleEffect +Particles burst=5 life=9 maxCount=7")->Get<ParticleEffect>();
  const auto trail =
      Build("Trail world +MovementBasedParticleSystem +Particles rate=60 loop life=0.01")->Get<Particles>();
  Step(3);
  effect->Execute();
  // The second burst needs room for 10 particles, so the maximum of 7 has to be raised.
  effect->Execute();
  EXPECT_EQ(effect->Get<Particles>()->Count(), 10);
  // The moves are 0.005, 0.995 and -6 along x; only the second passes the threshold, as a move
  // backwards doesn't count.
  for (const auto& [x, plays] : {std::pair{0.005f, false}, {1.0f, true}, {-5.0f, false}}) {
    trail->Place().SetPosition({x, 0, 0});
    Step();
    EXPECT_EQ(trail->IsPlaying(), plays) << x;
  }
}

TEST_F(AnimationHelpersTest, LettersArriveOneAfterAnother) {
  AddAsset("letters.asset", "ScrivaneUICharacterAnimationSettings\n  UpdateAlpha NormalizedScale=[0,3 1,1]");
  const Ref<SceneObject> text =
      Build(R"(Text +Label text="Sweet streak " +ScrivaneUICharacterAnimator settings=letters)");
  const auto animator = text->Get<ScrivaneUICharacterAnimator>();
  animator->AnimationCompleted.AddListener(Count());
  animator->Play();
  Run(1.1f);
  const std::span<Glyph> glyphs = text->Get<Label>()->Glyphs();
  EXPECT_EQ(glyphs[0].offset, Vec2(0));
  EXPECT_THAT(glyphs[11], testing::FieldsAre(U'k', testing::_, Vec2(1), 3, Color{1, 1, 1, 0}, 1));
  Run(1.5f);
  EXPECT_EQ(calls, 0);
  Run(0.2f);
  EXPECT_EQ(calls, 1) << "the blank at the end is not waited for";
  EXPECT_THAT(CheckAssets("animation"), testing::IsEmpty());
}

TEST_F(AnimationHelpersTest, ATransientTextIsThereOnlyWhileItsClipPlays) {
  const Ref<SceneObject> text = Build("Text +Label +ClipPlayer +TransientAnimatedText\n  clip Show 1");
  EXPECT_FALSE(text->IsActive());
  text->Get<TransientAnimatedText>()->Show("Well done");
  Run(0.9f);
  EXPECT_TRUE(text->IsActive());
  Run(0.2f);
  EXPECT_FALSE(text->IsActive());
}

// A second bounce returns the running one, but after hiding a new one begins. The scale must still
// come back to 2, not to a value caught in mid-bounce.
TEST_F(AnimationHelpersTest, OneHelperAnimationRunsOnAnObjectAndSurvivesHiding) {
  const Ref<SceneObject> icon = Build("Icon scale=2 +CanvasGroup");
  const auto first = UiAnimationsHelper::AnimateBounce(icon->Place());
  Step(6);
  EXPECT_EQ(UiAnimationsHelper::AnimateBounce(icon->Place()), first);
  icon->SetActive(false);
  icon->SetActive(true);
  EXPECT_NE(UiAnimationsHelper::AnimateBounce(icon->Place()), first);
  Run(1);
  EXPECT_EQ(icon->Place().LocalScale().x, 2);

  UiAnimationsHelper::FadeCanvasGroup(*icon->Get<CanvasGroup>(), 0, 1, 1);
  UiAnimationsHelper::FadeCanvasGroup(*icon->Get<CanvasGroup>(), 1, 0.5f, 0.2f);
  Run(2);
  EXPECT_EQ(icon->Get<CanvasGroup>()->Alpha(), 0.5f);
}

TEST_F(AnimationHelpersTest, AFinishedAnimationGoesWithItsObject) {
  const Ref<SceneObject> icon = Build("Icon scale=2");
  // Held weakly, because a strong pointer would keep the animation alive and it could never
  // expire.
  const std::weak_ptr bounce = UiAnimationsHelper::AnimateBounce(icon->Place());
  Run(1);
  icon->Destroy();
  Step(3);
  EXPECT_TRUE(bounce.expired());
}

// Remembers which back was asked for last, which tells the test when the card changes it.
struct WonCard : Component, IStreakRewardCard {
  bool IsRegularCard() const override { return true; }
  void ShowTemporaryBack(rules::CardType) override { showsPlusBack = true; }
  void ReloadBack() override { showsPlusBack = false; }
  bool showsPlusBack = false;
};

TEST_F(AnimationHelpersTest, AWonCardFliesByWayOfTheMiddleToItsPlace) {
  const auto camera = Build("Eye world position=3,20,1 rotation=90,0,0 +Camera")->Get<Camera>();
  const Ref<WonCard> card = Build("Card world rotation=0,0,180")->Add<WonCard>();
  const Quat faceDown = card->Place().Rotation();
  StreakRewardCardsAnimator::AnimateCard(card, 2, {-4, 0, -6}, Count(), {100, 700, 0}, {.world = camera});
  EXPECT_EQ(card->Place().LocalScale(), Vec3(0));
  EXPECT_TRUE(card->showsPlusBack);
  ASSERT_TRUE(RunUntil([&] { return !card->showsPlusBack; }));
  // Measured from the camera's x of 3, since the card passes through the camera's view on its way.
  EXPECT_NEAR(card->Place().Position().x, 3 + 2.8f, 0.001f);
  EXPECT_EQ(card->Owner().Children().size(), 1u);
  Run(1);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(card->Place().Position(), Vec3(-4, 0, -6));
  EXPECT_LT(AngleBetween(card->Place().Rotation(), faceDown), 0.1f);
  EXPECT_TRUE(card->Owner().Children().empty());
}

}  // namespace
}  // namespace ui
