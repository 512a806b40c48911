#include "engine/core/registry.h"
#include "engine/input/ui_events.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"
#include "ui/tooltips/tooltip.h"

namespace ui {
namespace {

// Answers a tap on a button that can't be used yet: says at the field what is missing, and puts the caret there.
// Fields: button, text (a key), field.
class WhatIsMissing final : public engine::Component, public engine::IPointerHandler {
 public:
  static void Describe(base::Describing<WhatIsMissing>& type) { type.FIELD(button).FIELD(text).FIELD(field); }

  void OnPointer(const engine::PointerEvent& event) override {
    if (event.kind != engine::PointerEvent::Click || button->IsInteractable()) return;
    TooltipHelper::Explain(field->Place(), text, Owner().Name(), ToolTipOrientation::Vertical);
    field->Focus();
  }

 private:
  engine::Ref<engine::Button> button;
  std::string text;
  engine::Ref<engine::TextField> field;
};
COMPONENT(WhatIsMissing);

}  // namespace
}  // namespace ui
