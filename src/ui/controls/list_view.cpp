#include "ui/controls/list_view.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"

namespace ui {
namespace {

using engine::Ref;
using engine::Tweens;
using engine::UiTransform;
using engine::Vec2;

void CheckIndex(int index, size_t count) {
  if (index < 0 || static_cast<size_t>(index) >= count) throw base::ArgumentOutOfRangeError("index");
}

// It gives up its room at once, and takes no more taps.
void ShrinkAway(const Ref<engine::SceneObject>& row) {
  row->GetOrAdd<engine::LayoutElement>()->SetIgnored(true);
  row->GetOrAdd<engine::CanvasGroup>()->SetHitTestable(false);
  Tweens::Scale(row->Place(), 0, ListView::slideSeconds / 2).Then([row] { row->Destroy(); });
}

}  // namespace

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

Ref<ListItem> ListView::NewRow() {
  const Ref<ListItem> row = engine::Instantiate(listItemTemplet, &ContentRoot());
  row->Owner().SetActive(true);
  return row;
}

Ref<ListItem> ListView::InsertRow(int index, std::any entry, bool animate) {
  CheckIndex(index, activeViews.size() + 1);
  Ref<ListItem> row;
  Rearrange(animate, [&] {
    row = NewRow();
    row->parentList = this;
    Put(row, entry, index);
    row->SetData(std::move(entry));
  });
  if (animate) {
    const engine::Vec3 scale = row->Place().LocalScale();
    row->Place().SetLocalScale(0);
    Tweens::Scale(row->Place(), scale, slideSeconds).Ease(engine::Easing::OutBack);
  }
  return row;
}

void ListView::RemoveRow(int index, bool animate) {
  CheckIndex(index, activeViews.size());
  const Ref<ListItem> row = activeViews[static_cast<size_t>(index)];
  Rearrange(animate, [&] {
    Take(index);
    row->parentList = {};
    if (animate) return ShrinkAway(&row->Owner());
    row->Owner().SetActive(false);
    row->Owner().Destroy();
  });
}

void ListView::MoveRow(int from, int to, bool animate) {
  CheckIndex(from, activeViews.size());
  CheckIndex(to, activeViews.size());
  const Ref<ListItem> row = activeViews[static_cast<size_t>(from)];
  Rearrange(animate, [&] { Put(row, Take(from), to); });
}

// What else stands among the rows, such as a divider, stays where it is.
void ListView::Put(const Ref<ListItem>& row, std::any entry, int index) {
  row->Owner().SetAsLastSibling();
  if (index < std::ssize(activeViews)) {
    row->Owner().SetSiblingIndex(activeViews[static_cast<size_t>(index)]->Owner().SiblingIndex());
  }
  row->listIndex = index;
  activeViews.insert(activeViews.begin() + index, row);
  dataSource.insert(dataSource.begin() + index, std::move(entry));
}

std::any ListView::Take(int index) {
  std::any entry = std::move(dataSource[static_cast<size_t>(index)]);
  activeViews.erase(activeViews.begin() + index);
  dataSource.erase(dataSource.begin() + index);
  return entry;
}

// The layout puts each row into its new place at once; an offset that dwindles shows it on its way there.
void ListView::Rearrange(bool animate, const std::function<void()>& change) {
  engine::LayoutGroup::RebuildBelow(ContentRoot());
  std::vector<std::pair<Ref<ListItem>, Vec2>> before;
  for (const Ref<ListItem>& row : activeViews) before.emplace_back(row, row->Place().LocalPosition());
  change();
  for (int index = 0; const Ref<ListItem>& row : activeViews) row->listIndex = index++;
  OnRowsChanged();
  engine::LayoutGroup::RebuildBelow(ContentRoot());
  if (!animate) return;
  for (const auto& [row, seenAt] : before) {
    UiTransform& place = UiTransform::Of(*row);
    const Vec2 offset = place.Offset() + seenAt - Vec2(place.LocalPosition());
    place.SetOffset(offset);
    row->slide.Kill();
    if (!row->parentList) continue;
    row->slide = Tweens::Value(1, 0, slideSeconds, [&place, offset](float left) { place.SetOffset(offset * left); });
    row->slide.Ease(engine::Easing::InOutQuad).Bind(row);
  }
}

void ListView::RefreshListItemOrder() {
  activeViews.clear();
  for (const engine::Ref<engine::SceneObject>& child : ContentRoot().Children()) {
    const engine::Ref<ListItem> row = child->Get<ListItem>();
    // Neither the pattern nor a row that is on its way out.
    const Ref<engine::LayoutElement> element = child->Get<engine::LayoutElement>();
    const bool takesRoom = child->IsActive() && !(element && element->IsIgnored());
    if (row && row != listItemTemplet && (row->parentList || takesRoom)) activeViews.push_back(row);
  }
}

}  // namespace ui
