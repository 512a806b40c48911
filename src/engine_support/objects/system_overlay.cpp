/*
 * Answers how dark the game looks behind the enabled overlays: the darkest one counts, and they
 * don't add up.
 */
#include "engine_support/objects/system_overlay.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"

namespace engine_support {

DESCRIBE(SystemOverlay) {
  type.FIELD(dim);
}
COMPONENT(SystemOverlay);

float SystemOverlay::Darkness() {
  float darkness = 0;
  for (const SystemOverlay* overlay : showing) {
    const auto fading = overlay->Owner().Get<engine::CanvasGroup>();
    // A dim of 0.8 in a group faded to 0.5 counts as 0.4.
    darkness = std::max(darkness, overlay->dim->Alpha() * (fading ? fading->Alpha() : 1));
  }
  return darkness;
}

}  // namespace engine_support
