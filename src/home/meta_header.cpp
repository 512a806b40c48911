/*
 * Keeps the energy and star counters in step with the inventory and decides where flying rewards
 * land. The header and the collection points both ask the shared MetaUIController for a star
 * collector, so a tournament widget that shows one takes over the stars' target, effect and
 * counter together.
 */
#include "home/meta_header.h"

#include <algorithm>
#include <array>

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "home/meta_ui_controller.h"
#include "kit/home/play_button_controller.h"
#include "rewards/hand_out/collection_targets.h"
#include "ui/header/currency_view.h"

namespace home {
namespace {

using rules::CurrencyType;
using rules::ItemType;

bool IsSpentInALevel(ItemType type) {
  constexpr std::array items{ItemType::WildCard,  ItemType::ExtraCards,          ItemType::Undo,
                             ItemType::FreeEntry, ItemType::UfoPreGameBooster,   ItemType::ColorBombPreGameBooster,
                             ItemType::Lollipop,  ItemType::Plus2PreGameBooster, ItemType::DoubleCoins};
  return economy::IsPreGameTimeLimitedBooster(type) || std::ranges::find(items, type) != items.end();
}

}  // namespace

DESCRIBE(MetaHeaderController) {
  type.From<ui::HeaderController>().FIELD(uiController).FIELD(avatar);
  type.FIELD(energyView).FIELD(starView).FIELD(energyVFX).FIELD(starVFX);
}
COMPONENT(MetaHeaderController);

void MetaHeaderController::Init(framework::IContext& context) {
  HeaderController::Init(context);
  avatar->SetSiblingIndex(0);
  Follow(energyView);
  Follow(starView);
}

// The visualized balance is set without animation here and animated on later updates, so the first
// amount appears at once.
void MetaHeaderController::Follow(const engine::Ref<ui::CurrencyView>& view) {
  economy::IInventoryItem* item = Services::Inventory().GetItem(view->Type);
  view->SetAmount(item->VisualizedBalance());
  Own(item->VisualizedBalanceUpdated.Subscribe(base::Bind<&ui::CurrencyView::SetAmountAndAnimate>(view.Get())));
}

// Energy has a fixed place, stars move to the collector while there is one, and other currencies
// fall back to the base header.
engine::Ref<engine::UiTransform> MetaHeaderController::GetTransformFor(CurrencyType type) const {
  if (type == CurrencyType::Energy) return energyView->Get<engine::UiTransform>();
  if (type != CurrencyType::Stars) return HeaderController::GetTransformFor(type);
  const auto collector = uiController->StarCollector();
  return collector ? collector->StarRect() : starView->Get<engine::UiTransform>();
}

engine::Ref<engine::SceneObject> MetaHeaderController::StarVFX() const {
  const auto collector = uiController->StarCollector();
  return collector ? collector->StarVFX() : starVFX;
}

engine::Ref<ui::IBurstCollector> MetaHeaderController::StarView() const {
  if (const auto collector = uiController->StarCollector()) return collector;
  return starView;
}

// Checked on each late update, so the counter gives way when a collector appears and returns when
// it goes. The real balance counts, not the visualized one: 0 stars hide the counter, 1 star shows
// it if there is no collector.
void MetaHeaderController::OnLateUpdate(float) {
  // Stars are won for tournaments, so before the first one this would be a nought for ever.
  const bool hasStars = Services::Inventory().GetItem(starView->Type)->RealBalance() > 0;
  starView->Owner().SetActive(hasStars && !uiController->StarCollector());
}

DESCRIBE(MetaCollectionPointController) {
  type.From<ui::CollectionPointController>().FIELD(uiController);
}
COMPONENT(MetaCollectionPointController);

// The order of the checks decides: an Undo goes to the play button even if a CollectionTarget
// exists for it, while Stars reach the currency's point when no target takes them.
engine::Vec3 MetaCollectionPointController::GetCollectionPoint(ItemType type) const {
  if (IsSpentInALevel(type)) return uiController->PlayButton()->GetCollectionPoint();
  if (const auto target = rewards::CollectionTarget::For(type)) return target->CollectionPosition();
  if (type == ItemType::Lightning) return GetCollectionPoint(CurrencyType::Energy);
  if (type == ItemType::Stars) return GetCollectionPoint(CurrencyType::Stars);
  return CollectionPointController::GetCollectionPoint(type);
}

engine::Ref<ui::IBurstCollector> MetaCollectionPointController::GetBurstCollectorFor(CurrencyType type) const {
  if (type == CurrencyType::Energy) return uiController->Header()->EnergyView();
  if (type == CurrencyType::Stars) return uiController->Header()->StarView();
  return CollectionPointController::GetBurstCollectorFor(type);
}

}  // namespace home
