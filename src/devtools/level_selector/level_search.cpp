/*
 * Keeps a text field and a set of wheels on the same ordinal and tells listeners when the search
 * has changed. A change on either side is copied to the other before OnSearchChanged goes out, so
 * a listener that calls the getters reads the new state. The getters read only the text fields, so
 * the ordinal field counts even while the wheels hide it.
 */
#include "devtools/level_selector/level_search.h"

#include "base/text.h"
#include "devtools/level_selector/number_picker.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"

namespace devtools {

DESCRIBE(LevelSelectorSearchController) {
  type.FIELD(idField)
      .FIELD(ordinalField)
      .FIELD(wheels)
      .FIELD(resetSearchButton)
      .FIELD(inputModeButton)
      .FIELD(inputModeText);
}
COMPONENT(LevelSelectorSearchController);

void LevelSelectorSearchController::OnCreated() {
  Own(idField->EditEnded.Subscribe([this](const std::string&) { OnTyped(); }));
  Own(ordinalField->EditEnded.Subscribe([this](const std::string&) { OnTyped(); }));
  Own(wheels->OnValueChanged.Subscribe([this](int32_t ordinal) { OnWheelsMoved(ordinal); }));
  Own(wheels->OnSettled.Subscribe([this](int32_t ordinal) { OnWheelsMoved(ordinal); }));
  OnClick(inputModeButton, [this] { ToggleInputMode(); });
  OnClick(resetSearchButton, [this] {
    idField->SetText("");
    ordinalField->SetText("");
    OnTyped();
  });
  ApplyInputMode();
}

void LevelSelectorSearchController::SetOrdinal(int32_t ordinal) {
  ordinalField->SetText(std::to_string(ordinal));
  wheels->SetValueWithoutNotify(ordinal);
}

std::optional<int32_t> LevelSelectorSearchController::TryGetLevelId() const {
  return base::ParseInt32(idField->Text());
}

std::optional<int32_t> LevelSelectorSearchController::TryGetLevelOrdinal() const {
  return base::ParseInt32(ordinalField->Text());
}

void LevelSelectorSearchController::OnWheelsMoved(int32_t ordinal) {
  ordinalField->SetText(std::to_string(ordinal));
  OnSearchChanged.Emit();
}

void LevelSelectorSearchController::OnTyped() {
  // Text that doesn't parse leaves the wheels as they were. The silent setter matters: the wheels'
  // own event would come back through OnWheelsMoved and emit a second time.
  if (const auto ordinal = TryGetLevelOrdinal()) wheels->SetValueWithoutNotify(*ordinal);
  OnSearchChanged.Emit();
}

void LevelSelectorSearchController::ToggleInputMode() {
  useNumberPicker = !useNumberPicker;
  // After a reset the field is empty while the wheels keep their number, so the field takes that
  // number as it comes into view.
  if (!useNumberPicker) ordinalField->SetText(std::to_string(wheels->Value()));
  ApplyInputMode();
  OnTyped();
}

void LevelSelectorSearchController::ApplyInputMode() {
  ordinalField->Owner().SetActive(!useNumberPicker);
  wheels->Owner().SetActive(useNumberPicker);
  inputModeText->SetText(useNumberPicker ? "Input Field" : "Number Picker");
}

}  // namespace devtools
