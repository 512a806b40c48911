/*
 * Swaps materials and label tints for grey ones, and on the way fills two maps that the reset
 * plays back.
 */
#include "ui/helpers/grey_out_controller.h"

#include "engine/core/registry.h"
#include "engine/widgets/label.h"

namespace ui {

using namespace engine;

DESCRIBE(GreyOutController) {
  type.FIELD(greyOutMaterial);
}
COMPONENT(GreyOutController);

void GreyOutController::ApplyGreyOut() {
  constexpr Color greyText{0.8f, 0.8f, 0.8f, 1};
  if (!greyOutMaterial) {
    greyOutMaterial = New<Material>();
    greyOutMaterial->Set("_Grey", 1.0f);
  }
  for (const Ref<Renderer>& renderer : Owner().Below<Renderer>(Which::All)) {
    if (renderer.As<Label>()) {
      // try_emplace leaves an existing entry alone, so a second grey-out can't record the grey 0.8
      // as the original colour.
      originalTextColors.try_emplace(renderer, renderer->Tint());
      renderer->SetTint(greyText);
    } else {
      originalMaterials.try_emplace(renderer, renderer->SharedMaterial());
      renderer->SetMaterial(greyOutMaterial);
    }
  }
}

void GreyOutController::ResetGreyOut() {
  // The maps are emptied as they are read, so the next grey-out records afresh and a second reset
  // in a row does nothing.
  for (const auto& [renderer, material] : std::exchange(originalMaterials, {})) renderer->SetMaterial(material);
  for (const auto& [label, color] : std::exchange(originalTextColors, {})) label->SetTint(color);
}

}  // namespace ui
