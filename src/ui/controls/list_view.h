#pragma once

#include <any>
#include <vector>

#include "base/errors.h"
#include "framework/disposables.h"
#include "ui/controls/ui_control.h"

namespace ui {

class ListView;

// One row of a list. It is used again for other data, so `OnDataChanged` sets everything.
class ListItem : public UiControl {
 public:
  const std::any& AnyData() const { return data; }
  void SetData(std::any value);
  engine::Ref<ListView> ParentList() const;
  int ListIndex() const { return listIndex; }
  bool IsFirstItem() const { return listIndex == 0; }
  bool IsLastItem() const;
  virtual void Select(bool /*isSelected*/) {}

 protected:
  virtual void OnDataChanged() {}
  virtual void DoDestroy() {}
  void OnDestroyed() final;

  // Ended after `DoDestroy`.
  framework::CompositeDisposable Disposables;

 private:
  friend class ListView;

  std::any data;
  engine::Ref<engine::Component> parentList;
  int listIndex = 0;
};

template <class T>
class ListItemOf : public ListItem {
 public:
  bool HasData() const { return AnyData().has_value(); }
  const T& Data() const {
    const T* typed = std::any_cast<T>(&AnyData());
    if (typed == nullptr) throw base::InvalidCastError("The row's data is no " + base::NameOf<T>());
    return *typed;
  }
};

// Shows a row for each entry of its data.
// Fields: item (the row: a template, or an inactive node), content (the rows' parent; else the list's own node).
class ListView : public UiControl {
 public:
  static void Describe(base::Describing<ListView>& type);

  const std::vector<std::any>& DataSource() const { return dataSource; }
  // Row i shows entry i; rows are added and destroyed at the end.
  void SetDataSource(std::vector<std::any> entries);
  template <class T>
  void SetDataSource(const std::vector<T>& entries) {
    SetDataSource(std::vector<std::any>(entries.begin(), entries.end()));
  }

  const std::vector<engine::Ref<ListItem>>& ActiveViews() const { return activeViews; }
  template <class Item>
  std::vector<engine::Ref<Item>> ItemViews() const {
    std::vector<engine::Ref<Item>> typed;
    for (const engine::Ref<ListItem>& view : activeViews) typed.push_back(view.As<Item>());
    return typed;
  }
  engine::SceneObject& ContentRoot() const { return contentRoot ? *contentRoot : Owner(); }
  // Takes the rows in the order in which they now stand.
  void RefreshListItemOrder();

 private:
  engine::Ref<ListItem> NewRow();

  engine::Ref<ListItem> listItemTemplet;
  engine::OptionalRef<engine::SceneObject> contentRoot;
  std::vector<engine::Ref<ListItem>> activeViews;
  std::vector<std::any> dataSource;
};

using ListViewBase = ListView;

}  // namespace ui
