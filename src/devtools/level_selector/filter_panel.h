#pragma once

#include "base/signal.h"
#include "devtools/level_selector/level_filter.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Dropdown;
class Toggle;
}  // namespace engine

namespace devtools {

// The controls of one filter, with a row for each of its conditions. It begins as "ordinal is 1".
class LevelSelectorFilterController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<LevelSelectorFilterController>& type);

  base::Signal<> OnFilterChanged;
  base::Signal<> OnRemovePressed;

  const LevelSelectorFilter& Filter() const { return filter; }

 protected:
  void OnCreated() override;

 private:
  void OnTypeChosen(int index);
  void ShowChoices();
  // Each condition is brought into the range of the filter's type.
  void ShowSubFilters();
  void AddRow(std::list<LevelSelectorSubFilter>::iterator subFilter);
  int32_t HighestValue() const;

  engine::Ref<engine::Dropdown> typeDropdown;
  engine::Ref<engine::Dropdown> valueDropdown;
  engine::Ref<engine::Toggle> excludeToggle;
  engine::Ref<engine::Button> addSubFilterButton;
  engine::Ref<engine::Button> removeFilterButton;
  engine::Ref<engine::SceneObject> subFilters;
  engine::Ref<engine::SceneObject> subFilterTemplet;
  LevelSelectorFilter filter{.subFilters = {{}}};
};

}  // namespace devtools
