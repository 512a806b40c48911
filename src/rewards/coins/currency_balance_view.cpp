#include "rewards/coins/currency_balance_view.h"

#include <fmt/core.h>

#include "base/culture.h"
#include "base/text.h"
#include "economy/inventory/currency_balance_service.h"
#include "engine/canvas/canvas.h"
#include "engine/core/registry.h"
#include "engine/input/input.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "player_data/settings/service_settings.h"
#include "ui/localization/localization.h"
#include "ui/tooltips/tooltip_view.h"

namespace rewards {

using economy::CurrencyBalanceUserData;

DESCRIBE(CurrencyBalanceView) {
  type.FIELD(currencyBreakdownTooltipView).FIELD(currencyBreakdownButton).FIELD(icon).FIELD(canvasGroup);
  type.FIELD(amountFree).FIELD(amountPaid).FIELD(description);
}
COMPONENT(CurrencyBalanceView);

void CurrencyBalanceView::OnCreated() {
  OnClick(currencyBreakdownButton, [this] { ShowTooltip(); });
}

void CurrencyBalanceView::OnEnabled() {
  if (Settings::DisclaimersAndBalanceSettings().killSwitchForCurrencyBalance) return ShowObjects(false);
  Show(Services::CurrencyBalance().GetBalancePersistedData());
  request = {};
  const engine::Ref<CurrencyBalanceView> view = this;
  Services::CurrencyBalance().GetBalance(request.Token()).Then([view](const CurrencyBalanceUserData& balance) {
    framework::Log::Info(fmt::format("Currency Balance HandleResponseData result - show: {} - {}", balance.resultCode,
                                     base::TextOf(balance.showPaidHardCurrency)));
    if (view) view->Show(balance);
  });
}

void CurrencyBalanceView::OnUpdate(float) {
  if (engine::Input::WentDown()) currencyBreakdownTooltipView->Owner().SetActive(false);
}

void CurrencyBalanceView::Show(const CurrencyBalanceUserData& balance) {
  ShowObjects(balance.showPaidHardCurrency);
  if (!balance.showPaidHardCurrency) {
    amountFree->SetText("");
    amountPaid->SetText("");
    return;
  }
  if (balance.hasPerformedAnyTransactions && !balance.isBalanceInfoAvailable) return;
  amountFree->SetText(base::Culture::Current().Grouped(balance.freeHardCurrency));
  amountPaid->SetText(base::Culture::Current().Grouped(balance.paidHardCurrency));
  const auto refreshed = base::DateTime::FromUnixMilliseconds(balance.refreshTimestampInMillis).ToLocal();
  const std::string time = base::Culture::Current().DateAndTime(refreshed);
  description->SetText(ui::Localization::Get("General.Coins.Updated").WithParameter("0", time));
}

void CurrencyBalanceView::ShowObjects(bool isShown) {
  icon->SetActive(isShown);
  if (!canvasGroup) return;
  canvasGroup->SetInteractable(isShown);
  canvasGroup->SetHitTestable(isShown);
}

void CurrencyBalanceView::ShowTooltip() {
  currencyBreakdownTooltipView->Owner().SetActive(true);
  currencyBreakdownTooltipView->Initialise(
      ui::TooltipBuilder({}).WithTitle("General.Coins.Title").WithDescription("General.Coins.NotAvailable").Build());
}

}  // namespace rewards
