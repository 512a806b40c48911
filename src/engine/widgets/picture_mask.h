#pragma once

#include "engine/widgets/image.h"

namespace engine {

// What is below it is seen only as far as its picture is opaque, and touched only in its rectangle. The picture itself
// is not seen, and may be sliced or partly filled like any image. Masks may lie in each other.
//   Window  size=300  +PictureMask sprite=card-front
//     Sheen  +Image sprite=effect-beam additive
class PictureMask : public Image {
 public:
  static void Describe(base::Describing<PictureMask>& type);

  void Enclose(Staging& staging) override;
  void Draw(Painter& /*painter*/) override {}
  std::optional<Rect> TouchBox() const override { return std::nullopt; }
};

}  // namespace engine
