/*
 * Small behaviours that templates set up through their fields and the engine drives through its
 * life-cycle calls: sounds, a swing, passed-on contacts and a fading marker. Listeners are
 * registered on creation and handed to Own, which ties them to the component.
 */
#include "engine_support/objects/small_components.h"

#include <cmath>

#include "base/text.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/input/box_collider.h"
#include "framework/cues.h"

namespace engine_support {
namespace {

void TriggerUnlessBlank(const std::string& id) {
  if (!base::IsBlank(id)) framework::AudioEventId(id).Trigger();
}

}  // namespace

COMPONENT(KeepAcrossScenesMaker);
COMPONENT(Rotator);
COMPONENT(CustomUiAudioTrigger);
COMPONENT(AnimationAudioTrigger);
COMPONENT(ColliderEventsProxy);
COMPONENT(TumletCursor);

void Rotator::Describe(base::Describing<Rotator>& type) {
  type.FIELD(speed).FIELD(amp).FIELD(startingValue);
}

// The timer counts radians, so at a speed of 5 a full swing takes 2π / 5, about 1.26 seconds. The
// angle is set outright, not added: a start of 30 and an amp of 10 swing between 20 and 40.
void Rotator::OnUpdate(float seconds) {
  timer += seconds * speed;
  Place().SetLocalAngles(startingValue + amp * std::sin(timer));
}

void CustomUiAudioTrigger::Describe(base::Describing<CustomUiAudioTrigger>& type) {
  type.FIELD(OnStartAudioEventId).FIELD(OnDestroyAudioEventId);
}

void CustomUiAudioTrigger::OnStarted() {
  TriggerUnlessBlank(OnStartAudioEventId);
}

void CustomUiAudioTrigger::OnDestroyed() {
  TriggerUnlessBlank(OnDestroyAudioEventId);
}

void AnimationAudioTrigger::Describe(base::Describing<AnimationAudioTrigger>& type) {
  type.FIELD(State).FIELD(AudioEventId).FIELD(Trigger);
}

void AnimationAudioTrigger::OnCreated() {
  const auto animator = Get<engine::Animator>();
  // Trigger is read once, here, so changing it later has no effect, whereas State is compared at
  // each event.
  auto& changed = Trigger == TriggerOnEnum::Enter ? animator->Entered : animator->Left;
  Own(changed.Subscribe([this](engine::Key state, int) {
    if (state == State) framework::AudioEventId(AudioEventId).Trigger();
  }));
}

// A state that the animator doesn't have would never raise the event, and the sound would stay
// silent without a word.
void AnimationAudioTrigger::OnCheck(engine::Problems& problems) const {
  const auto animator = Get<engine::Animator>();
  if (!animator || !animator->Find(State))
    problems.push_back("The sound " + AudioEventId + " waits for no state of this node.");
}

engine::Ref<engine::BoxCollider> ColliderEventsProxy::GetCollider() const {
  return Get<engine::BoxCollider>();
}

void ColliderEventsProxy::OnCreated() {
  // The inner function refers to the member itself, not to a copy, so callbacks may be set or
  // replaced after creation. An empty one is skipped.
  const auto calling = [](const Callback& callback) {
    return [&callback](engine::Ref<engine::BoxCollider> other) {
      if (callback) callback(other);
    };
  };
  // Adds a box if the node has none, so from here on GetCollider finds one.
  const auto box = Owner().GetOrAdd<engine::BoxCollider>();
  Own(box->Entered.Subscribe(calling(TriggerEntered)));
  Own(box->Stayed.Subscribe(calling(TriggerStayed)));
  Own(box->Left.Subscribe(calling(TriggerLeft)));
}

void TumletCursor::Describe(base::Describing<TumletCursor>& type) {
  type.FIELD(visibleDuration).FIELD(fadeDuration);
}

void TumletCursor::OnCreated() {
  group = Owner().Add<engine::CanvasGroup>();
  // The marker must not take touches from what lies under it.
  group->SetInteractable(false);
  group->SetHitTestable(false);
  // In case it is switched off before it has faded.
  Owner().Destroy(visibleDuration + fadeDuration + 1);
}

void TumletCursor::OnStarted() {
  Start(FadeAway());
}

// With a fade of 1 second and frames of 0.25, the alpha goes 0.75, 0.5, 0.25, 0. A fade of 0 skips
// the loop, and so the division. The delayed destruction set on creation comes a second after the
// planned end, by default at 2.5 seconds.
base::Routine TumletCursor::FadeAway() {
  co_yield engine::Wait::RealSeconds(visibleDuration);
  for (float elapsed = 0; elapsed < fadeDuration;) {
    elapsed += engine::Time::UnscaledDelta();
    group->SetAlpha(1 - elapsed / fadeDuration);
    co_yield base::nextFrame;
  }
  Owner().Destroy();
}

}  // namespace engine_support
