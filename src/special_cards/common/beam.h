#pragma once

#include "engine/animation/tween.h"
#include "engine/core/component.h"

namespace engine {
class LineRenderer;
}

namespace special_cards {

// A picture that is stretched between two points of the board: an arc, a jet, an arm.
// Fields: line, head (it stands at the far end and looks along the line with its z axis).
class Beam final : public engine::Component {
 public:
  static void Describe(base::Describing<Beam>& type);

  void Span(engine::Vec3 from, engine::Vec3 to);
  // Grows out of the first point.
  engine::Tween Shoot(engine::Vec3 from, engine::Vec3 to, float seconds, engine::Easing easing);

 private:
  engine::Ref<engine::LineRenderer> line;
  engine::OptionalRef<engine::Transform> head;
};

}  // namespace special_cards
