#pragma once

#include "engine/drawing/renderer.h"

namespace special_cards {

// A window over a card's rank, in which the rank of one face pushes that of another out. In card units.
class RollingRank final : public engine::Renderer {
 public:
  // At an offset of 0 the upper face fills the window, at 1 the lower one has moved up into it.
  void Show(engine::Ref<engine::Sprite> upperFace, engine::Ref<engine::Sprite> lowerFace, float offset);
  void Hide() { Show({}, {}, 0); }
  void Draw(engine::Painter& painter) override;

 private:
  engine::Ref<engine::Sprite> upper;
  engine::Ref<engine::Sprite> lower;
  float verticalOffset = 0;
};

}  // namespace special_cards
