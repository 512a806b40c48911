/*
 * Shows one currency's amount and keeps the number on screen in a single field, amount. A change
 * is either set at once or counted up to, and both ways end in UpdateDisplayedAmount, which writes
 * the label and tells the header. At most one count runs, since a new one stops the last. Blocks
 * add up and hold back only SetAmountAndAnimate; SetAmount passes them.
 */
#include "ui/header/currency_view.h"

#include "contracts/economy/inventory_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/formatting/item_format.h"
#include "ui/header/notifications.h"

namespace ui {

using namespace engine_support;

DESCRIBE(CurrencyView) {
  type.FIELD(icon).FIELD(label).FIELD(notification).FIELD(Type);
}
COMPONENT(CurrencyView);

void CurrencyView::SetAmount(int64_t newAmount) {
  StopActiveAnimationIfAny();
  UpdateDisplayedAmount(newAmount);
}

void CurrencyView::SetAmountAndAnimate(int64_t newAmount, int32_t delta) {
  if (IsBlocked()) return;
  // A count that is under way would run on past the balance.
  if (newAmount == amount) return StopActiveAnimationIfAny();
  // Comes before the choice, so losses and small gains are announced too: a delta of 2 notifies
  // and jumps, a delta of 3 can count.
  ShowNotification(delta);
  if (delta >= MinAmountDifToAnimate && IsEffective()) {
    CountUpTo(newAmount);
  } else {
    SetAmount(newAmount);
  }
}

void CurrencyView::CountUpTo(int64_t newAmount) {
  StopActiveAnimationIfAny();
  TweenAnimation count([this](double value) { UpdateDisplayedAmount(static_cast<int64_t>(value)); }, 1);
  // Starts from the number on screen. If a count to 100 is stopped at 60, the next one to 150 runs
  // from 60.
  count.StartValue = static_cast<double>(amount);
  count.EndValue = static_cast<double>(newAmount);
  count.Easing = EasingFunctions::Quadratic.EaseOut;
  activeAnimation = engine_support::Start(std::move(count), *this);
}

void CurrencyView::StopActiveAnimationIfAny() {
  // The field is null before Stop runs, so calling this again does nothing.
  if (const StandAlonePlayer running = std::exchange(activeAnimation, nullptr)) running->Stop();
}

// Hidden in the middle of a count, it would show a number on the way when it comes back.
void CurrencyView::OnDisabled() {
  if (const StandAlonePlayer running = std::exchange(activeAnimation, nullptr)) running->Finish();
}

void CurrencyView::ShowNotification(int64_t addedAmount) {
  notification->Show({Type, addedAmount}, Settings::RewardPresentation().coinsAddedNotificationSettings);
}

void CurrencyView::UnblockOnce() {
  // Below 0, the next BlockOnce would only bring the count back to 0 and block nothing.
  if (!IsBlocked()) throw base::InvalidOperationError("Count already 0");
  --blockCount;
}

engine::Vec3 CurrencyView::GetBurstCollectionPoint() const {
  return icon->Place().Position();
}

void CurrencyView::UpdateDisplayedAmount(int64_t newAmount) {
  // Since amount starts at -1, a first balance of 0 is still written. During a count, frames that
  // give the same whole number end here and publish nothing.
  if (std::exchange(amount, newAmount) == newAmount) return;
  label->SetText(LocalizationUtilities::CurrencyAmountToNumericString(amount));
  if (framework::IEventBus* bus = framework::GlobalContext::TryGet()) bus->Publish(MetaTopBarValueUpdatedEvent{});
}

DESCRIBE(CurrencyBalanceLabel) {
  type.FIELD(currencyType).FIELD(currencyView);
}
COMPONENT(CurrencyBalanceLabel);

void CurrencyBalanceLabel::OnEnabled() {
  currencyView->SetAmount(Services::Inventory().Item(currencyType).VisualizedBalance());
}

}  // namespace ui
