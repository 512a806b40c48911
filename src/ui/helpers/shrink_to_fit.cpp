#include <algorithm>

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"

namespace ui {

// Scales its node down while that is larger than `room`: for a row or column that others fill. Field: room.
class ShrinkToFit : public engine::Component {
 public:
  static void Describe(base::Describing<ShrinkToFit>& type);

 private:
  void OnLateUpdate(float seconds) override;

  engine::Vec2 room{};
};

DESCRIBE(ShrinkToFit) {
  type.FIELD(room);
}
COMPONENT(ShrinkToFit);

void ShrinkToFit::OnLateUpdate(float /*seconds*/) {
  const engine::Vec2 shares = room / glm::max(engine::UiTransform::Of(*this).Size(), engine::Vec2(1));
  Place().SetLocalScale(std::min({shares.x, shares.y, 1.0f}));
}

}  // namespace ui
