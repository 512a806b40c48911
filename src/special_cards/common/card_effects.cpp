/*
 * Places effects on cards and works out the points and turns that they need. ShowEffectOn builds
 * on StartShowOn, which sets the position, and adds the card's rotation and a limited life.
 * FadeIconOut works on the card's own view instead.
 */
#include "special_cards/common/card_effects.h"

#include <cmath>

#include "board/mat/mat_controller.h"
#include "engine/animation/tween.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"

namespace special_cards {

using namespace engine;
using board::CardController;

Vec3 EffectPointOf(const CardController& card) {
  constexpr Vec3 defaultUpOffset{0, 0.1f, 0};
  return card.View().ColliderTransform().Position() + defaultUpOffset;
}

Quat Heading(Vec3 from, Vec3 to) {
  // The x difference goes first, so the angle counts from the z axis: from (0, 0, 0) to (1, 0, 0)
  // it is 90 degrees, to (0, 0, 1) it is 0. A difference in height is ignored.
  return FromEuler({0, Degrees(std::atan2(to.x - from.x, to.z - from.z)), 0});
}

Ref<SceneObject> ShowEffectOn(const CardController& card, std::string_view templet, float seconds) {
  const Ref<SceneObject> effect = StartShowOn(card, templet);
  effect->Place().SetRotation(card.View().Rotation());
  effect->Destroy(seconds);
  return effect;
}

Ref<SceneObject> StartShowOn(const CardController& card, std::string_view templet) {
  const Ref<SceneObject> show = engine_support::Resource<Template>(templet)->Instantiate(&card.Mat().VfxRoot());
  show->Place().SetPosition(EffectPointOf(card));
  return show;
}

void FadeIconOut(CardController& card, float delay, float seconds) {
  board::CardView& view = card.View();
  // The lambda keeps a bare reference to the view, which is why the tween is bound to the card.
  Tweens::Value(1, 0, seconds, [&view](float visibility) { view.SetIconVisibility(visibility); })
      .Ease(Easing::Linear)
      .Delay(delay)
      .Bind(&card);
}

}  // namespace special_cards
