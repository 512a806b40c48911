/*
 * Binds the controls of one level filter, and of each condition in it, to the LevelSelectorFilter
 * that the panel owns. A row edits its condition in place through a pointer into the filter's
 * list, then emits Changed, which the panel passes on as OnFilterChanged. The std::list gives each
 * condition a fixed place in memory, so pointers and iterators hold until that very condition is
 * erased. Rows must therefore go before their conditions do. Choosing another type rebuilds the
 * choices and the rows.
 */
#include "devtools/level_selector/filter_panel.h"

#include "base/text.h"
#include "engine/core/registry.h"
#include "engine/widgets/dropdown.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/text_field.h"
#include "levels/progression/level_progression_settings.h"

namespace devtools {

using engine::Button;
using engine::Ref;

// One condition: its kind, and its number on a slider and in a field.
class LevelSelectorSubFilterController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<LevelSelectorSubFilterController>& type) {
    type.FIELD(switchTypeButton).FIELD(typeText).FIELD(decrementButton).FIELD(incrementButton).FIELD(valueSlider);
    type.FIELD(valueField).FIELD(removeButton);
  }

  base::Signal<> Changed;
  Ref<Button> removeButton;

  void Init(LevelSelectorSubFilter& shown, int32_t highestValue) {
    subFilter = &shown;
    highest = highestValue;
    valueSlider->SetRange(0, static_cast<float>(highest));
    // Show and not Set: building a row may bring the value into range, but doesn't report a
    // change. The highest value must be set by now, as Show clamps to it.
    Show(subFilter->value);
    OnClick(switchTypeButton, [this] { SwitchType(); });
    OnClick(decrementButton, [this] { Set(subFilter->value - 1); });
    OnClick(incrementButton, [this] { Set(subFilter->value + 1); });
    Own(valueSlider->Changed.Subscribe([this](float value) { Set(static_cast<int32_t>(value)); }));
    // Text that is no number puts the present value back into the field.
    Own(valueField->EditEnded.Subscribe(
        [this](const std::string& text) { Set(base::ParseInt32(text).value_or(subFilter->value)); }));
  }

 private:
  void SwitchType() {
    const auto types = base::ValuesOf<SubFilterType>();
    // After the last type comes the first. The value serves as an index, so the types must be
    // numbered from 0 without gaps.
    subFilter->type = types[(static_cast<size_t>(subFilter->type) + 1) % types.size()];
    Set(subFilter->value);
  }

  // Emits even when the clamp leaves the value as it was, as with a decrement at 0.
  void Set(int32_t value) {
    Show(value);
    Changed.Emit();
  }

  void Show(int32_t value) {
    // New values from the buttons, the slider and the field all end here: with a highest value of
    // 50, 60 becomes 50 and -1 becomes 0.
    subFilter->value = std::clamp(value, 0, highest);
    typeText->SetText(base::TextOf(subFilter->type));
    valueSlider->SetValue(static_cast<float>(subFilter->value), false);
    valueField->SetText(std::to_string(subFilter->value), false);
  }

  Ref<Button> switchTypeButton;
  Ref<engine::Label> typeText;
  Ref<Button> decrementButton;
  Ref<Button> incrementButton;
  Ref<engine::Slider> valueSlider;
  Ref<engine::TextField> valueField;
  LevelSelectorSubFilter* subFilter = nullptr;
  int32_t highest = 0;
};
COMPONENT(LevelSelectorSubFilterController);

DESCRIBE(LevelSelectorFilterController) {
  type.FIELD(typeDropdown)
      .FIELD(valueDropdown)
      .FIELD(excludeToggle)
      .FIELD(addSubFilterButton)
      .FIELD(removeFilterButton);
  type.FIELD(subFilters).FIELD(subFilterTemplet);
}
COMPONENT(LevelSelectorFilterController);

void LevelSelectorFilterController::OnCreated() {
  std::vector<std::string> types;
  // OnTypeChosen casts the index straight back to a FilterType, so this order has to match the
  // enum's numbers.
  for (const FilterType type : base::ValuesOf<FilterType>()) types.push_back(base::TextOf(type));
  typeDropdown->SetOptions(types);
  ShowChoices();
  ShowSubFilters();
  Own(typeDropdown->Changed.Subscribe([this](int index) { OnTypeChosen(index); }));
  Own(valueDropdown->Changed.Subscribe([this](int index) {
    filter.value = index;
    OnFilterChanged.Emit();
  }));
  Own(excludeToggle->Changed.Subscribe([this](bool isOn) {
    filter.exclude = isOn;
    OnFilterChanged.Emit();
  }));
  OnClick(addSubFilterButton, [this] {
    AddRow(filter.subFilters.emplace(filter.subFilters.end()));
    OnFilterChanged.Emit();
  });
  OnClick(removeFilterButton, [this] { OnRemovePressed.Emit(); });
}

void LevelSelectorFilterController::OnTypeChosen(int index) {
  filter.type = static_cast<FilterType>(index);
  // Done before the list is touched, since the rows point into it. They are made again below even
  // if the conditions stay, as the range may differ.
  subFilters->DestroyAllChildren();
  if (filter.ComparesWithTheChoice()) {
    filter.subFilters.clear();
  } else if (filter.subFilters.empty()) {
    // A type that is measured by its conditions starts with one, so that there is a row to edit.
    filter.subFilters.emplace_back();
  }
  ShowChoices();
  ShowSubFilters();
  OnFilterChanged.Emit();
}

void LevelSelectorFilterController::ShowChoices() {
  // An index into the old choices means nothing among the new ones.
  filter.value = 0;
  valueDropdown->SetOptions(filter.Choices());
  valueDropdown->Owner().SetActive(!valueDropdown->Options().empty());
  if (!valueDropdown->Options().empty()) valueDropdown->SetValue(0, false);
}

void LevelSelectorFilterController::ShowSubFilters() {
  for (auto each = filter.subFilters.begin(); each != filter.subFilters.end(); ++each) AddRow(each);
}

void LevelSelectorFilterController::AddRow(std::list<LevelSelectorSubFilter>::iterator subFilter) {
  const auto object = subFilterTemplet->Clone(subFilters);
  object->SetName("Condition");
  object->SetActive(true);
  const auto row = object->Get<LevelSelectorSubFilterController>();
  // A condition that was kept is clamped here: 40 becomes 10 when the type changes to
  // LevelVersion.
  row->Init(*subFilter, HighestValue());
  row->Changed.AddListener([this] { OnFilterChanged.Emit(); });
  row->removeButton->Clicked.AddListener([this, object, subFilter] {
    object->SetActive(false);
    object->Destroy();
    // Comes after the row's removal, because the row points to this condition. The other rows keep
    // their pointers and iterators, as std::list gives up only this node.
    filter.subFilters.erase(subFilter);
    OnFilterChanged.Emit();
  });
}

int32_t LevelSelectorFilterController::HighestValue() const {
  if (filter.type == FilterType::Ordinal) return static_cast<int32_t>(Settings::LevelProgression().allLevels.size());
  return filter.ComparesWithTheChoice() || filter.type == FilterType::LevelVersion ? 10 : 50;
}

}  // namespace devtools
