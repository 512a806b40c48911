/*
 * Shows a list of items as rows and keeps one selected index. SetDataSource replaces all rows; for
 * each item BindItem makes a group with a button, lets the factory put the row's component on it
 * and hands over the item, which triggers OnDataChanged. Clicks and calls from code meet in
 * SetSelectedIndex.
 */
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine_support/panels/panel_elements.h"
#include "framework/utilities/sequences.h"

namespace engine_support {

template <class T>
class EListView;

// A row of an EListView. It stands on a group of its own, to which a subclass adds what it shows.
template <class T>
class ListItemView : public engine::Component {
 public:
  const T& Data() const { return data; }
  // OnDataChanged runs even if the new value equals the old one, so an override that adds children
  // adds them again on each call.
  void SetData(T value) {
    data = std::move(value);
    OnDataChanged();
  }

  EListView<T>* ParentList = nullptr;
  int32_t ListIndex = -1;

 protected:
  PanelElement Content() const { return PanelElement(&Owner()); }
  virtual void OnDataChanged() {}

 private:
  T data{};
};

// A row for each item; a click selects it.
template <class T>
class EListView final : public engine::Component {
 public:
  // Adds a row's component to its node.
  using ItemFactory = std::function<engine::Ref<ListItemView<T>>(engine::SceneObject& row)>;

  static engine::Ref<EListView> Create(ItemFactory itemFactory, Orientation orientation = Orientation::Vertical) {
    return Group(orientation).WithFlex(1).Node().template Add<EListView>(std::move(itemFactory), orientation);
  }
  EListView(ItemFactory itemFactory, Orientation orientation)
      : itemFactory(std::move(itemFactory)), orientation(orientation) {}

  PanelElement Element() const { return PanelElement(&Owner()); }
  Orientation GetOrientation() const { return orientation; }

  const std::vector<T>& DataSource() const { return items; }
  void SetDataSource(std::vector<T> source) {
    items = std::move(source);
    Owner().DestroyAllChildren();
    for (int32_t index = 0; index < std::ssize(items); ++index) BindItem(index);
    // The old index meant an item of the old source. Clearing it last lets listeners find the new
    // rows in place; if nothing was selected, no signal goes out.
    SetSelectedIndex(-1);
  }

  // -1 for none.
  int32_t SelectedIndex() const { return selectedIndex; }
  void SetSelectedIndex(int32_t index) {
    // The index is stored before the signal, so listeners already read the new selection. Choosing
    // the same index again is silent.
    if (std::exchange(selectedIndex, index) != index) SelectionChanged.Emit();
  }
  std::optional<T> SelectedData() const {
    return selectedIndex < 0 ? std::nullopt : std::optional(items.at(selectedIndex));
  }
  // An item that isn't in the list clears the selection, since its index is -1.
  void SetSelectedData(const T& item) { SetSelectedIndex(framework::IndexOf(items, item)); }

  base::Signal<> SelectionChanged;

 private:
  void BindItem(int32_t index) {
    const PanelElement element = HGroup();
    Element().Add(element);
    // The index can be captured for good because rows are never moved, only rebuilt together.
    element.Node().Add<engine::Button>()->Clicked.AddListener([this, index] { SetSelectedIndex(index); });
    const engine::Ref<ListItemView<T>> row = itemFactory(element.Node());
    // Both fields are set before SetData, so that OnDataChanged can use them.
    row->ParentList = this;
    row->ListIndex = index;
    row->SetData(items[index]);
  }

  ItemFactory itemFactory;
  Orientation orientation;
  std::vector<T> items;
  int32_t selectedIndex = -1;
};

}  // namespace engine_support
