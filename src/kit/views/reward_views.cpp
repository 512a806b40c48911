/*
 * Turns a bundle of rewards into a picture, an amount and a tooltip that lists the contents. A
 * bundle with a chest type or with more than one item counts as a chest, and that test steers the
 * picture, the look, the amount and the button. A reward view remembers its bundle and its closed
 * picture, and opening or pressing it reads them, so a bundle has to be shown first. For a list of
 * items, one such view is made for each, and the whole is shrunk to fit.
 */
#include "kit/views/reward_views.h"

#include "contracts/economy/item_kinds.h"
#include "engine/animation/tween.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "ui/controls/state_root.h"
#include "ui/items/item_icons.h"
#include "ui/tooltips/tooltip.h"

namespace kit {
namespace {

using economy::RewardBundle;
using engine::Ref;

constexpr float popSeconds = 0.28f;
constexpr float secondsBetweenPops = 0.09f;

// Looks for chest-gold-open beside chest-gold, and keeps the closed picture if there is none.
std::string Opened(const std::string& picture) {
  const std::string open = picture + "-open";
  return engine::Assets::Knows<engine::Sprite>(open) ? open : picture;
}

// A chest type goes before the count of items. An empty bundle would give chest-small, but
// `RewardView::Show` hides the node before it asks.
std::string ClosedPictureOf(const RewardBundle& bundle) {
  if (bundle.ChestType) return ui::GetIconPath(*bundle.ChestType).Path();
  if (bundle.Rewards.size() == 1) return ui::GetIconPath(bundle.Rewards[0].Type).Path();
  if (bundle.Rewards.size() <= 2) return "chest-small";
  return bundle.Rewards.size() == 3 ? "chest-medium" : "chest-big";
}

}  // namespace

bool LooksLikeAChest(const RewardBundle& bundle) {
  return bundle.ChestType || bundle.Rewards.size() > 1;
}

std::string PictureOf(const RewardBundle& bundle, bool isOpen) {
  const std::string closed = ClosedPictureOf(bundle);
  return isOpen && LooksLikeAChest(bundle) ? Opened(closed) : closed;
}

std::string AmountText(const rules::InventoryItem& item) {
  const bool isCounted = item.Type != rules::ItemType::Coins && !economy::IsTimeLimitedBooster(item.Type);
  return (isCounted ? "×" : "") + ui::Format(item, ui::ItemFormat::ThousandsK);
}

void ShowContents(const RewardBundle& bundle, const engine::SceneObject& target, const TooltipTracking& tracking) {
  ui::TooltipItemList items;
  for (const rules::InventoryItem& item : bundle.Rewards) {
    const std::string amount = ui::Format(item, ui::ItemFormat::ThousandsK);
    items.push_back(std::make_shared<ui::GenericTooltipItem>(ui::GetIconPath(item.Type), amount));
  }
  ui::TooltipBuilder tooltip(target.Place().Position());
  tooltip.AsReward().WithItems(std::move(items)).WithDetails(tracking.details).WithGuiPlace(tracking.place);
  tooltip.WithClickSource(tracking.clickSource.empty() ? target.Name() : tracking.clickSource);
  tooltip.WithOrientation(ui::ToolTipOrientation::Vertical).Show();
}

DESCRIBE(RewardView) {
  type.FIELD(icon).FIELD(amount).FIELD(button);
}
COMPONENT(RewardView);

void RewardView::OnCreated() {
  OnClick(button, [this] { OnPressed(); });
}

void RewardView::OnPressed() {
  if (needsInternet && ui::TooltipHelper::ShowNoInternetTooltipIfNoInternet({.Target = &Place()})) return;
  ShowContents(bundle, Owner(), tracking);
}

void RewardView::Show(const rules::InventoryItem& item) {
  Show(RewardBundle::CreateSingleItemBundle(item));
}

void RewardView::Show(RewardBundle newBundle) {
  bundle = std::move(newBundle);
  const bool isChest = LooksLikeAChest(bundle);
  const bool isEmpty = !isChest && bundle.Rewards.empty();
  Owner().SetActive(!isEmpty);
  // Past this line a bundle that is no chest has exactly one item, which `Rewards[0]` below relies
  // on.
  if (isEmpty) return;
  SetPicture(PictureOf(bundle));
  if (const auto looks = Get<ui::StateRoot>()) looks->SetState(isChest ? "Chest" : "Item");
  amount->SetText(isChest ? "" : AmountText(bundle.Rewards[0]));
  // A chest type without items is shown but has nothing to list, so it cannot be pressed.
  button->SetEnabled(isChest && !bundle.Rewards.empty());
}

// A new picture starts closed, so call `SetOpen` after this and not before.
void RewardView::SetPicture(std::string_view picture) {
  closedPicture = picture;
  SetOpen(false);
}

void RewardView::SetOpen(bool isOpen) {
  if (closedPicture.empty()) return;
  // Starts from the closed name each time, so opening twice does not add the ending twice, and
  // closing finds its way back.
  icon->SetSprite(Load<engine::Sprite>(isOpen && LooksLikeAChest(bundle) ? Opened(closedPicture) : closedPicture));
}

DESCRIBE(BundleView) {
  type.FIELD(item).FIELD(items);
}
COMPONENT(BundleView);

void BundleView::Show(const RewardBundle::Items& rewards) {
  for (const Ref<engine::SceneObject>& earlier : items->Children()) earlier->SetActive(false);
  items->DestroyAllChildren();
  float delay = 0;
  for (const rules::InventoryItem& reward : rewards) {
    const Ref<RewardView> view = engine::Instantiate(item, items);
    view->Show(reward);
    // Unseen until its turn: the third item starts after 0.18 seconds and is done at 0.46.
    view->Place().SetLocalScale(0);
    engine::Tweens::Scale(view->Place(), 1, popSeconds).Ease(engine::Easing::OutBack).Delay(delay);
    delay += secondsBetweenPops;
  }
  // The size read next has to include the new items. It counts as at least 1 each way, so an empty
  // list does not divide by zero.
  engine::LayoutGroup::RebuildBelow(*items);
  const engine::Vec2 needed = glm::max(engine::UiTransform::Of(*items).Size(), engine::Vec2(1));
  const engine::Vec2 shares = engine::UiTransform::Of(*this).Size() / needed;
  // The smaller share serves both directions, which keeps the proportions. Items of 300 by 100 in
  // a space of 150 by 100 shrink to 0.5, and items that fit stay at 1.
  items->Place().SetLocalScale(std::min({shares.x, shares.y, 1.0f}));
}

}  // namespace kit
