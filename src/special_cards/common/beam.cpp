/*
 * Stretches a line between two points, with an optional head at the far one. Shoot calls Span
 * again and again with a growing share of the way, so both always move together.
 */
#include "special_cards/common/beam.h"

#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/renderer.h"
#include "special_cards/common/card_effects.h"

namespace special_cards {

using namespace engine;

DESCRIBE(Beam) {
  type.FIELD(line).FIELD(head);
}
COMPONENT(Beam);

void Beam::Span(Vec3 from, Vec3 to) {
  line->SetPoints({from, to});
  if (!head) return;
  head->SetPosition(to);
  // Two equal points give no direction, so the head keeps the turn it had.
  if (from != to) head->SetRotation(Heading(from, to));
}

Tween Beam::Shoot(Vec3 from, Vec3 to, float seconds, Easing easing) {
  constexpr float firstShare = 0.001f;
  const auto grow = [this, from, to](float share) { Span(from, LerpUnclamped(from, to, share)); };
  // The line stands at its short first length at once, without waiting for the tween's first step.
  // The share is above zero so that the head has a direction from the start.
  grow(firstShare);
  return Tweens::Value(firstShare, 1, seconds, grow).Ease(easing).Bind(this);
}

}  // namespace special_cards
