/*
 * Asks the backend for the hard currency balance and stores each answer that arrives, so the
 * persisted getter can serve the last one without a new request.
 */
#include "economy/inventory/currency_balance_service.h"

#include "base/text.h"
#include "base/type.h"

namespace economy {

using framework::Log;

DESCRIBE(CurrencyBalanceUserData) {
  type.From<player_data::OstrelAppHardCurrencyBalanceDto>();
}

framework::IAsync<CurrencyBalanceUserData> CurrencyBalanceService::GetBalance(base::CancelToken token) {
  const framework::Async<CurrencyBalanceUserData> promise;
  // The callback holds life only weakly: once the service is destroyed the pointer has expired,
  // and the answer is dropped without touching the saves or finishing the promise.
  const auto onAnswer = [saved = saved, life = std::weak_ptr(life), promise,
                         token](const player_data::OstrelAppHardCurrencyBalanceDto& answer) {
    if (life.expired()) return;
    const CurrencyBalanceUserData balance{answer, {}};
    // Comes before the check of the token, so a cancelled caller still leaves the newer balance
    // behind.
    saved.Update(balance);
    Log::Info("Successful OstrelAppHardCurrencyBreakdownApi data result: " + base::TextOf(balance.resultCode));
    if (token.IsCancelled()) return;
    Log::Info("Successful OstrelAppHardCurrencyBreakdownApi data show: " + base::TextOf(balance.showPaidHardCurrency));
    promise.Finish(balance);
  };
  const auto onError = [promise, token](const sdk::ErrorResult& error) {
    if (token.IsCancelled()) return;
    Log::Info("Failed to get OstrelAppHardCurrencyBreakdownApi data: " + error.Message);
    promise.Fail();
  };
  apis.Get<player_data::IOstrelAppHardCurrencyBreakdownApi>().GetBalance(onAnswer, onError);
  return promise;
}

}  // namespace economy
