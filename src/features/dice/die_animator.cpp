/*
 * Plays a recorded dice throw and turns it so that the wanted side ends where the recording comes
 * to rest. Creation loads the throws and poses the die as the first one ends, which also gives the
 * depth that the shadow is measured against. Play then samples the recording once a frame and
 * hands each pose to Show.
 */
#include "features/dice/die_animator.h"

#include "base/json.h"
#include "base/lists.h"
#include "base/random.h"
#include "contracts/audio/audio_events.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/widgets/image.h"

namespace dice {
namespace {

using engine::Quat;
using engine::Vec3;

constexpr char throwsPath[] = "animation/dice_roll_animation_settings";
constexpr audio::AudioCue throwSound{"PLAY_DICE_THROW"};

// The light falls from over the viewer's left shoulder.
constexpr Vec3 light{0.25f, -0.35f, 0.9f};
constexpr float darkestShade = 0.6f;

}  // namespace

DESCRIBE(DiceRollAnimator) {
  type.FIELD(cube).FIELD(shadow).FIELD(duration);
}
COMPONENT(DiceRollAnimator);

void DiceRollAnimator::OnCreated() {
  settings = base::FromJson<DiceRollAnimationSettings>(engine::Assets::Get<engine::TextAsset>(throwsPath)->Text());
  const DiceAnimation& first = settings.animations.at(0);
  const DiceAnimationData rest = first.Get(first.duration, 0);
  restingDepth = rest.position;
  Show(rest.position, rest.rotation);
}

base::Routine DiceRollAnimator::Play(int32_t number) {
  // The upper bound is left out of the draw, so 4 throws give 1 to 4.
  return Play(number, base::SharedRandom().Next(1, AnimationAmount() + 1));
}

base::Routine DiceRollAnimator::Play(int32_t number, int32_t index) {
  const DiceSide* side = base::FindBy(settings.sides, &DiceSide::number, number);
  if (!side) throw base::ArgumentOutOfRangeError("number");
  const DiceAnimation& animation = settings.animations.at(static_cast<size_t>(index - 1));
  const Quat source = cube->LocalRotation();
  // A turn by 0, 90, 180 or 270 degrees about the side's own normal varies the look without
  // changing the number.
  const Quat turn = engine::AngleAxis(90 * static_cast<float>(base::SharedRandom().Next(4)), side->normal);
  const Quat target = engine::FromToRotation(side->normal, animation.normal) * turn;
  // Recorded seconds per second shown: a throw of 3 seconds played in 2 has a pace of 1.5.
  const float pace = animation.duration / duration;

  throwSound.Trigger();
  for (float elapsed = 0;; elapsed += engine::Time::Delta()) {
    engine::Rest::Disturb();
    const DiceAnimationData sample = animation.Get(elapsed * pace, engine::Time::Delta() * pace);
    // The blend is complete after one recorded second, and from then on only the target counts.
    Show(sample.position, sample.rotation * engine::Lerp(source, target, engine::Clamp01(elapsed * pace)));
    if (sample.collision) audio::AudioEvents::DiceHit.Trigger();
    if (elapsed >= duration) break;
    co_yield base::nextFrame;
  }
}

void DiceRollAnimator::Show(float depth, Quat rotation) {
  cube->SetLocalPosition({0, 0, depth});
  cube->SetLocalRotation(rotation);
  for (const auto& face : cube->Owner().Below<engine::Image>()) {
    const Vec3 inwards = rotation * face->Place().LocalRotation() * Vec3(0, 0, 1);
    // A face whose inward axis lies along +z gets 0.9 / 0.9 = 1, full brightness.
    const float shade = engine::Lerp(darkestShade, 1.0f, glm::dot(inwards, light) / light.z);
    face->SetTint({shade, shade * shade, shade * shade, 1});
  }
  const float nearness = engine::InverseLerp(0, restingDepth, depth);
  shadow->SetAlpha(engine::Lerp(0.3f, 1.0f, nearness));
  shadow->Place().SetLocalScale(engine::Lerp(1.4f, 1.0f, nearness));
}

}  // namespace dice
