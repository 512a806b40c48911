#include "ui/controls/list_view.h"

#include "engine/core/registry.h"
#include "engine/templates/template.h"

namespace ui {

COMPONENT(ListItem);

void ListItem::SetData(std::any value) {
  data = std::move(value);
  OnDataChanged();
}

engine::Ref<ListView> ListItem::ParentList() const {
  return parentList.As<ListView>();
}

bool ListItem::IsLastItem() const {
  return parentList && static_cast<size_t>(listIndex) + 1 == ParentList()->DataSource().size();
}

void ListItem::OnDestroyed() {
  // The list holds the row.
  const base::Subscription letGo([this] { parentList = {}; });
  DoDestroy();
  Disposables.Dispose();
}

DESCRIBE(ListView) {
  type.Add<&ListView::listItemTemplet>("item").Add<&ListView::contentRoot>("content");
}
COMPONENT(ListView);

void ListView::SetDataSource(std::vector<std::any> entries) {
  if (!Exists()) return;
  dataSource = std::move(entries);
  std::erase(activeViews, nullptr);
  for (; activeViews.size() > dataSource.size(); activeViews.pop_back()) {
    activeViews.back()->Owner().SetActive(false);
    activeViews.back()->Owner().Destroy();
    activeViews.back()->parentList = {};
  }
  while (activeViews.size() < dataSource.size()) activeViews.push_back(NewRow());
  for (size_t i = 0; i < activeViews.size(); ++i) {
    activeViews[i]->parentList = this;
    activeViews[i]->listIndex = static_cast<int>(i);
    activeViews[i]->SetData(dataSource[i]);
  }
}

engine::Ref<ListItem> ListView::NewRow() {
  const engine::Ref<ListItem> row = engine::Instantiate(listItemTemplet, &ContentRoot());
  row->Owner().SetActive(true);
  return row;
}

void ListView::RefreshListItemOrder() {
  activeViews.clear();
  for (const engine::Ref<engine::SceneObject>& child : ContentRoot().Children()) {
    const engine::Ref<ListItem> row = child->Get<ListItem>();
    // Neither the pattern nor a row that is being destroyed.
    if (row && row != listItemTemplet && (row->parentList || child->IsActive())) activeViews.push_back(row);
  }
}

}  // namespace ui
