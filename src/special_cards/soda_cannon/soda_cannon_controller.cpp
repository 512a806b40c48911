/*
 * Dresses a cannon's card in sprites and a counter, plays its clips and shakes it. Setup records
 * which way the cannon faces, and the spin clips are chosen by that flag, so it has to come before
 * them. Clips go through Play, which ignores them once FastForward has run.
 */
#include "special_cards/soda_cannon/soda_cannon_controller.h"

#include <fmt/core.h>

#include "base/random.h"
#include "engine/animation/animator.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/label.h"
#include "engine_support/resources/required_resource.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace special_cards {
namespace {

using namespace engine;

constexpr float shakeAmplitude = 0.1f;
constexpr Vec3 mirrored{-1, 1, 1};

float RandomSwing() {
  return base::NextFloat(base::SharedRandom(), -1, 1);
}

}  // namespace

DESCRIBE(SodaCannonController) {
  type.FIELD(animator)
      .FIELD(aim)
      .FIELD(bottle)
      .FIELD(muzzle)
      .FIELD(shaker)
      .FIELD(counterText)
      .FIELD(previewVfx)
      .FIELD(area)
      .FIELD(shakeFactor)
      .FIELD(shakeFrequency)
      .FIELD(oneDigitFontSize)
      .FIELD(twoDigitFontSize);
}
COMPONENT(SodaCannonController);

void SodaCannonController::Setup(rules::SuitColor color, rules::CardDirection direction) {
  const std::string_view colorName = color == rules::SuitColor::Red ? "red" : "black";
  isFlipped = direction == rules::CardDirection::Right;
  bottle->SetSprite(
      engine_support::Resource<Sprite>(fmt::format("soda-cannon-{}-{}", colorName, isFlipped ? "right" : "left")));
  // The left bottle has a picture of its own, which is mirrored back, as the number is.
  if (!isFlipped) {
    for (Transform* place : {aim.Get(), &bottle->Place(), &counterText->Place()}) place->SetLocalScale(mirrored);
  }
  area->SetSprite(engine_support::Resource<Sprite>(fmt::format("soda-area-{}", colorName)));
}

void SodaCannonController::SetCounterText(int value) {
  // 9 takes the one-digit size and 10 the two-digit size. A value of -1 is shown as 0.
  counterText->SetFontSize(value < 10 ? oneDigitFontSize : twoDigitFontSize);
  counterText->SetText(std::to_string(std::max(value, 0)));
}

Vec3 SodaCannonController::MuzzlePosition() const {
  return muzzle->Position();
}

void SodaCannonController::Play(std::string_view clip) {
  if (!isFastForward) animator->Play(clip);
}

void SodaCannonController::FastForward() {
  // The clip must start before the flag is set, since Play would drop it afterwards.
  Play("FastForward");
  isFastForward = true;
  shakeStrength = 0;
}

void SodaCannonController::OnUpdate(float seconds) {
  if (shakeStrength <= 0) return shaker->SetLocalPosition({});
  // At strength 0.5 and a shakeFactor of 1, x and z each stay within 0.05 of the origin.
  const Vec3 target = Vec3{RandomSwing(), 0, RandomSwing()} * (shakeStrength * shakeFactor * shakeAmplitude);
  // The step grows with the frame's length: 0.02 seconds at a frequency of 10 covers a fifth of
  // the way to the new target.
  shaker->SetLocalPosition(Lerp(shaker->LocalPosition(), target, seconds * shakeFrequency));
}

}  // namespace special_cards
