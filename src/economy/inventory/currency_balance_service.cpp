#include "economy/inventory/currency_balance_service.h"

#include "base/text.h"
#include "base/type.h"
#include "sdk/json_rpc_api_base.h"
#include "sdk/ystra.h"

namespace economy {

using framework::Log;

DESCRIBE(CurrencyBalanceUserData) {
  type.FIELD(resultCode).FIELD(paidHardCurrency).FIELD(freeHardCurrency).FIELD(refreshTimestampInMillis);
  type.FIELD(showPaidHardCurrency).FIELD(isBalanceInfoAvailable).FIELD(hasPerformedAnyTransactions);
}

framework::IAsync<CurrencyBalanceUserData> CurrencyBalanceService::GetBalance(base::CancelToken token) {
  const framework::Async<CurrencyBalanceUserData> promise;
  const auto onAnswer = [saved = saved, life = std::weak_ptr(life), promise,
                         token](const CurrencyBalanceUserData& balance) {
    if (life.expired()) return;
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
  sdk::Ystra& ystra = *needs.sdk();
  sdk::JsonRpcApiBase(ystra.JsonRpc(), ystra.ServerUrl())
      .Invoke<CurrencyBalanceUserData>("OstrelAppHardCurrencyBreakdownApi.getBalance", onAnswer, onError);
  return promise;
}

}  // namespace economy
