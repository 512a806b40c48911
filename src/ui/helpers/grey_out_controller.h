#pragma once

#include <unordered_map>

#include "engine/core/component.h"
#include "engine/math/color.h"

namespace engine {
class Material;
class Renderer;
}  // namespace engine

namespace ui {

// Shows its whole branch as unavailable, and puts it back as it was before the first grey-out.
class GreyOutController : public engine::Component {
 public:
  static void Describe(base::Describing<GreyOutController>& type);

  void ApplyGreyOut();
  void ResetGreyOut();

 private:
  // By default one that takes the colour away.
  engine::OptionalRef<engine::Material> greyOutMaterial;
  std::unordered_map<engine::Ref<engine::Renderer>, engine::Ref<engine::Material>> originalMaterials;
  std::unordered_map<engine::Ref<engine::Renderer>, engine::Color> originalTextColors;
};

}  // namespace ui
