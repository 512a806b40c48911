#include "stand_ins/server/ledger_copies.h"

#include <algorithm>

#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr int64_t coins = 110001;

int64_t AsInt32(int64_t amount) {
  return std::min<int64_t>(amount, INT32_MAX);
}

}  // namespace

LedgerCopies::LedgerCopies(Database& database) : database(database) {
  database.Execute("CREATE TABLE IF NOT EXISTS ledger_copies (user INTEGER PRIMARY KEY, copy TEXT NOT NULL)");
}

JsonValue LedgerCopies::Of(int64_t coreUserId) {
  const auto row = database.First("SELECT copy FROM ledger_copies WHERE user = ?", {coreUserId});
  return row ? JsonValue::Parse(row->front().Text()) : JsonValue();
}

void LedgerCopies::Erase(int64_t coreUserId) {
  database.Execute("DELETE FROM ledger_copies WHERE user = ?", {coreUserId});
}

void LedgerCopies::Keep(int64_t coreUserId, const JsonValue& copy) {
  database.Execute("REPLACE INTO ledger_copies VALUES (?, ?)", {coreUserId, copy.ToString()});
}

SERVER_METHOD("OstrelAppHardCurrencyBreakdownApi.getBalance") {
  const JsonValue copy = LedgerCopies(request.database).Of(request.coreUserId);
  const std::vector<JsonValue>& balances = copy["balances"].Items();
  const auto purse = std::ranges::find(balances, coins, [](const JsonValue& row) { return row["item"].AsInteger(); });
  const bool hasPurse = purse != balances.end();
  const int64_t all = hasPurse ? (*purse)["balance"].AsInteger() : 0;
  const int64_t paid = hasPurse ? (*purse)["paid"].AsInteger() : 0;
  return JsonValue::Object()
      .Set("resultCode", 0)
      .Set("paidHardCurrency", AsInt32(paid))
      .Set("freeHardCurrency", AsInt32(all - paid))
      .Set("refreshTimestampInMillis", request.nowMs)
      .Set("showPaidHardCurrency", true)
      .Set("isBalanceInfoAvailable", !copy.IsNull())
      .Set("hasPerformedAnyTransactions", hasPurse);
}

}  // namespace stand_ins
