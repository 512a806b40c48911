/*
 * Keeps the coin counter at the shown balance plus the coins not yet paid, and the header's layout
 * in step with its counters. Init must run before SetUnpaidCoins, which needs the context that it
 * stores. From then on balance changes arrive in OnCoinsUpdated, and each number that a counter
 * shows anew asks for a layout rebuild in the next frame.
 */
#include "ui/header/header_controller.h"

#include "contracts/economy/inventory_service.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine_support/objects/safe_subscribe.h"
#include "ui/header/currency_view.h"

namespace ui {

using namespace engine;

DESCRIBE(HeaderController) {
  type.FIELD(coinsView).FIELD(coinsVFX);
}
COMPONENT(HeaderController);

void HeaderController::Init(framework::IContext& context) {
  Context = &context;
  economy::IInventoryItem& coins = *context.GetService<economy::IInventoryService>().GetItem(rules::ItemType::Coins);
  coinsView->SetAmount(coins.VisualizedBalance());
  Own(coins.VisualizedBalanceUpdated.Subscribe(base::Bind<&HeaderController::OnCoinsUpdated>(this)));
  engine_support::SafeSubscribe<MetaTopBarValueUpdatedEvent>(Owner(), [this] { RefreshLayoutGroup(); }, context);
}

Ref<UiTransform> HeaderController::GetTransformFor(rules::CurrencyType type) const {
  if (type == rules::CurrencyType::FreeEntry) return nullptr;
  if (type == rules::CurrencyType::Coins) return &UiTransform::Of(*coinsView);
  throw base::ArgumentOutOfRangeError("type");
}

Ref<SceneObject> HeaderController::EnergyVFX() const {
  throw base::NotImplementedError("Energy cannot be targeted in current scene");
}

Ref<SceneObject> HeaderController::StarVFX() const {
  throw base::NotImplementedError("Stars cannot be targeted in current scene");
}

void HeaderController::RefreshLayoutGroup() {
  StartRoutine(DelayedRefreshLayoutGroup(this));
}

base::Routine HeaderController::DelayedRefreshLayoutGroup(Ref<HeaderController> header) {
  co_yield base::nextFrame;
  // The header can be gone or switched off after the wait, so both are tested only now.
  if (header && header->Owner().IsActiveInTree()) LayoutGroup::RebuildBelow(header->Owner());
}

void HeaderController::SetUnpaidCoins(int64_t amount) {
  // Replaces the earlier amount: with a balance of 100, setting 20 and then 30 shows 120 and then
  // 130.
  unpaidCoins = amount;
  auto& inventory = Context->GetService<economy::IInventoryService>();
  coinsView->SetAmount(inventory.GetItem(rules::ItemType::Coins)->VisualizedBalance() + unpaidCoins);
}

void HeaderController::OnCoinsUpdated(uint32_t newBalance, int32_t delta) {
  // The sum is taken in 64 bits, so it can pass the range of the 32-bit balance.
  const int64_t shown = newBalance + unpaidCoins;
  if (CoinsItemAnimationEnabled) {
    // A blocked view ignores this call, but not the plain SetAmount below. The delta is that of
    // the balance alone, without the unpaid coins.
    coinsView->SetAmountAndAnimate(shown, delta);
  } else {
    coinsView->SetAmount(shown);
  }
}

}  // namespace ui
