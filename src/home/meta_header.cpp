#include "home/meta_header.h"

#include <algorithm>
#include <array>

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/item_kinds.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "home/periodic_rewards_view.h"
#include "home/play_button_controller.h"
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
  type.From<ui::HeaderController>().FIELD(energyView).FIELD(starView).FIELD(energyVFX).FIELD(starVFX);
}
COMPONENT(MetaHeaderController);

void MetaHeaderController::Init(framework::IContext& context) {
  HeaderController::Init(context);
  Follow(energyView);
  Follow(starView);
}

void MetaHeaderController::Follow(const engine::Ref<ui::CurrencyView>& view) {
  economy::IInventoryItem* item = Services::Inventory().GetItem(view->Type);
  view->SetAmount(item->VisualizedBalance());
  Own(item->VisualizedBalanceUpdated.Subscribe(base::Bind<&ui::CurrencyView::SetAmountAndAnimate>(view.Get())));
}

engine::Ref<engine::UiTransform> MetaHeaderController::GetTransformFor(CurrencyType type) const {
  if (type == CurrencyType::Energy) return energyView->Get<engine::UiTransform>();
  if (type == CurrencyType::Stars) return starView->Get<engine::UiTransform>();
  return HeaderController::GetTransformFor(type);
}

DESCRIBE(MetaCollectionPointController) {
  type.From<ui::CollectionPointController>().FIELD(header).FIELD(playButton);
}
COMPONENT(MetaCollectionPointController);

engine::Vec3 MetaCollectionPointController::GetCollectionPoint(ItemType type) const {
  if (IsSpentInALevel(type)) return playButton->GetCollectionPoint();
  if (type == ItemType::Lightning) return header->EnergyView()->GetBurstCollectionPoint();
  if (type == ItemType::Stars) return header->StarView()->GetBurstCollectionPoint();
  if (economy::ToTimeLimitedBooster(type) == economy::TimeLimitedBooster::CoinReward) {
    if (const auto chest = engine::SceneObject::FindFirst<PeriodicRewardsView>()) return chest->Place().Position();
  }
  return CollectionPointController::GetCollectionPoint(type);
}

engine::Ref<ui::IBurstCollector> MetaCollectionPointController::GetBurstCollectorFor(CurrencyType type) const {
  if (type == CurrencyType::Energy) return header->EnergyView();
  if (type == CurrencyType::Stars) return header->StarView();
  return CollectionPointController::GetBurstCollectorFor(type);
}

}  // namespace home
