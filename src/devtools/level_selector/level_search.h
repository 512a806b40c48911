#pragma once

#include <optional>

#include "base/signal.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Label;
class TextField;
}  // namespace engine

namespace devtools {

class NumberPickerGroupController;

// Names a level by its id, or by its ordinal: typed, or on wheels.
class LevelSelectorSearchController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<LevelSelectorSearchController>& type);

  base::Signal<> OnSearchChanged;

  // Without the event.
  void SetOrdinal(int32_t ordinal);
  std::optional<int32_t> TryGetLevelId() const;
  std::optional<int32_t> TryGetLevelOrdinal() const;

 protected:
  void OnCreated() override;

 private:
  void OnWheelsMoved(int32_t ordinal);
  void OnTyped();
  void ToggleInputMode();
  void ApplyInputMode();

  engine::Ref<engine::TextField> idField;
  engine::Ref<engine::TextField> ordinalField;
  engine::Ref<NumberPickerGroupController> wheels;
  engine::Ref<engine::Button> resetSearchButton;
  engine::Ref<engine::Button> inputModeButton;
  engine::Ref<engine::Label> inputModeText;
  bool useNumberPicker = true;
};

}  // namespace devtools
