#include "special_cards/ufo/ufo_flight.h"

#include <cmath>

#include "base/random.h"
#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "engine/animation/timeline.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/drawing/camera.h"
#include "rules/events/view_events.h"
#include "special_cards/common/beam.h"
#include "special_cards/common/card_effects.h"
#include "ui/animation/cuedeck_extensions.h"

namespace special_cards {
namespace {

using namespace engine;
using board::CardController;
namespace AudioEvents = audio::AudioEvents;

constexpr float cruiseSpeed = 100;
constexpr float exitSpeed = 160;
constexpr float arcSeconds = 0.2f;
constexpr float secondsOnTarget = 0.5f;
constexpr float cleanupSeconds = 0.2f;
constexpr float circleRadius = 8;
constexpr float circleDegrees = 450;
constexpr float circleDegreesPerSecond = 450;

// Along one side of the screen, from 0 to 1.
float AcrossFrom(float target) {
  const float least = target < 0.5f ? 0.6f : 0.2f;
  return base::NextFloat(base::SharedRandom(), least, least + 0.2f);
}

}  // namespace

DESCRIBE(UfoFlight) {
  type.FIELD(timeline).FIELD(dummy).FIELD(cardElectricityArcTemplet).FIELD(cardDestroyVfxTemplet);
}
COMPONENT(UfoFlight);

void UfoFlight::OnCheck(Problems& problems) const {
  if (!timeline) return;
  ui::CheckCompletes(*timeline, problems);
  ui::CheckMarkerCount(*timeline, 1, problems);
}

void UfoFlight::TakeOff(const rules::UfoActivatingEvent& event) {
  activation = event;
  targets.assign(event.DestroyedObjects.begin(), event.DestroyedObjects.end());
  timeline->Mute("UfoCardEmit", event.Trigger == rules::UfoTrigger::Crashed);
  timeline->Play();
  timeline->Evaluate();
  volley.Begin(Mat(), event.UfoCard, {.fastForward = [this] { FastForward(); }, .undo = [this] { Undo(); }});
  Start(MoveAndShoot());
}

float UfoFlight::PopTime() const {
  return static_cast<float>(ui::GetMarker(*timeline, 0).time);
}

base::Routine UfoFlight::MoveAndShoot() {
  while (timeline->IsPlaying()) co_yield base::nextFrame;
  while (!targets.empty() && volley.IsUnderWay()) co_yield Shoot(targets.front());
  co_yield MoveOutAndCleanup();
}

base::Routine UfoFlight::Shoot(rules::CardPtr card) {
  if (const Ref<CardController> target = Mat().TryGetCardController(card)) {
    const Vec3 aim = EffectPointOf(*target);
    AudioEvents::UfoTurn.Trigger();
    co_yield MoveToTarget(GetFiringPosition(aim), cruiseSpeed);

    AudioEvents::UfoLaser.Trigger();
    arc = Mat().ShowEffect(cardElectricityArcTemplet, aim, arcSeconds + secondsOnTarget);
    arc->Get<Beam>()->Shoot(dummy->Position(), aim, arcSeconds, Easing::OutQuad);
    co_yield Wait::Seconds(arcSeconds + secondsOnTarget);
  }
  targets.pop_front();
  Burst(card);
  volley.Hit(card);
}

void UfoFlight::Burst(const rules::CardPtr& card) {
  if (activation.BlockerOnlyCardIds.contains(card->Id())) return;
  device::HapticsEvents::Heavy.Trigger();
  for (const rules::CardPtr& struck : volley.StruckWith(card)) {
    ShowEffectOn(*Mat().GetCardController(struck), cardDestroyVfxTemplet);
  }
}

// In the quarter of the screen opposite the target, at the saucer's present height.
Vec3 UfoFlight::GetFiringPosition(Vec3 target) const {
  const Camera& camera = Mat().MatCamera();
  const Vec3 seen = camera.WorldToView(target);
  const float x = AcrossFrom(seen.x);
  const float y = AcrossFrom(seen.y);
  const Vec3 point = camera.ViewToWorld({x, y, camera.WorldToView(dummy->Position()).z});
  return {point.x, dummy->Position().y, point.z};
}

base::Routine UfoFlight::MoveToTarget(Vec3 end, float speed) {
  const float seconds = glm::distance(dummy->Position(), end) / speed;
  const Tween flight = Tweens::Move(*dummy, end, seconds).Ease(Easing::InOutSine);
  while (flight.IsPlaying()) co_yield base::nextFrame;
}

base::Routine UfoFlight::AnimateCircularMovement() {
  const Vec3 centre = dummy->Position() - Vec3(circleRadius, 0, 0);
  for (float degrees = 0; degrees < circleDegrees;) {
    engine::Rest::Disturb();
    degrees += Time::Delta() * circleDegreesPerSecond;
    dummy->SetPosition(centre + circleRadius * Vec3(std::cos(Radians(degrees)), 0, std::sin(Radians(degrees))));
    co_yield base::nextFrame;
  }
}

base::Routine UfoFlight::MoveOutAndCleanup() {
  constexpr float leftOfTheScreen = -0.2f;
  isLeaving = true;
  AudioEvents::UfoFlyAway.Trigger();
  co_yield AnimateCircularMovement();

  const Vec3 seen = Mat().MatCamera().WorldToView(dummy->Position());
  co_yield MoveToTarget(Mat().MatCamera().ViewToWorld({leftOfTheScreen, seen.y, seen.z}), exitSpeed);
  if (activation.Trigger == rules::UfoTrigger::Booster) EventBus().Publish(rules::UfoBoosterExitEvent{});
  co_yield Wait::Seconds(cleanupSeconds);
  Owner().Destroy();
  volley.End();
}

void UfoFlight::FastForward() {
  if (!isLeaving) {
    Interrupt();
    for (const rules::CardPtr& card : std::exchange(targets, {})) Burst(card);
    Start(MoveOutAndCleanup());
  }
  volley.End();
}

void UfoFlight::Undo() {
  Interrupt();
  Tweens::Scale(*dummy, 0, cleanupSeconds);
  Owner().Destroy(cleanupSeconds);
  volley.End();
}

void UfoFlight::Interrupt() {
  StopAll();
  Tweens::KillOf(*dummy);
  ui::FastForwardToEndAndPause(*timeline);
  if (arc) arc->Destroy();
}

}  // namespace special_cards
