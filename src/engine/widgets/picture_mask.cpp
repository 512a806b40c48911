#include "engine/widgets/picture_mask.h"

#include "engine/core/registry.h"
#include "engine/drawing/stage.h"

namespace engine {

DESCRIBE(PictureMask) {
  type.From<Image>();
}
COMPONENT(PictureMask);

void PictureMask::Enclose(Staging& staging) {
  staging.ClipTo(Box(), [this](Painter& painter) { Image::Draw(painter); });
}

}  // namespace engine
