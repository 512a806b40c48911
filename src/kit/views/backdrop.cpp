#include <algorithm>
#include <cmath>

#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"

namespace kit {
namespace {

constexpr engine::Vec2 drawnSize{2436, 1125};

}  // namespace

// A picture that covers the screen grows in a high window, and its arch or rug would drift away from whoever stands
// there. This keeps one upright line of it in place:  Backdrop  fill  +Image fit=Cover  +Backdrop keep=-578
class Backdrop : public engine::Component {
 public:
  static void Describe(base::Describing<Backdrop>& type);

 private:
  void OnLateUpdate(float seconds) override;

  // From the middle of the screen.
  float keep = 0;
  float shift = 0;
};

DESCRIBE(Backdrop) {
  type.FIELD(keep);
}
COMPONENT(Backdrop);

void Backdrop::OnLateUpdate(float /*seconds*/) {
  const engine::Vec2 screen = engine::UiTransform::Of(*Owner().Parent()).Size();
  const float growth = std::max(screen.x / drawnSize.x, screen.y / drawnSize.y);
  const float spare = std::max((drawnSize.x * growth - screen.x) / 2, 0.0f);
  const float wanted = std::clamp(keep * (1 - growth), -spare, spare);
  if (wanted == shift) return;
  shift = wanted;
  engine::UiTransform& place = engine::UiTransform::Of(*this);
  place.SetSizeDelta({2 * std::abs(shift), 0});
  place.SetAnchoredPosition({shift, 0});
}

}  // namespace kit
