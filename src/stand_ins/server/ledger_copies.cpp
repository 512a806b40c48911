/*
 * Stores one JSON copy of each player's belongings and answers from it how many coins were bought
 * and how many were free. Keep writes a whole new copy over the old one, Of reads it back, and the
 * balance call picks the coin row out of it. That coins were once bought is marked inside the copy
 * itself, so the mark lasts until Erase.
 */
#include "stand_ins/server/ledger_copies.h"

#include <algorithm>

#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr int64_t coins = 110001;
// Bought coins are spent in the end, so this member of a copy stays true.
constexpr char hasBoughtCoins[] = "hasBoughtCoins";

// Only the top is capped: 3000000000 becomes 2147483647.
int64_t AsInt32(int64_t amount) {
  return std::min<int64_t>(amount, INT32_MAX);
}

// Null without one.
JsonValue PurseIn(const JsonValue& copy) {
  const std::vector<JsonValue>& balances = copy["balances"].Items();
  const auto purse = std::ranges::find(balances, coins, [](const JsonValue& row) { return row["item"].AsInteger(); });
  return purse == balances.end() ? JsonValue() : *purse;
}

bool HasBoughtCoins(const JsonValue& copy) {
  const JsonValue purse = PurseIn(copy);
  // The member counts by being there, whatever its value. Without it, paid coins that are still in
  // the purse show the same.
  return !copy[hasBoughtCoins].IsNull() || (!purse.IsNull() && purse["paid"].AsInteger() > 0);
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
  JsonValue kept = copy;
  // The old copy has to be read before REPLACE drops it. If it held 50 paid coins and the new one
  // holds 0, the mark still carries over.
  if (HasBoughtCoins(copy) || HasBoughtCoins(Of(coreUserId))) kept.Set(hasBoughtCoins, true);
  database.Execute("REPLACE INTO ledger_copies VALUES (?, ?)", {coreUserId, kept.ToString()});
}

SERVER_METHOD("OstrelAppHardCurrencyBreakdownApi.getBalance") {
  const JsonValue copy = LedgerCopies(request.database).Of(request.coreUserId);
  const JsonValue purse = PurseIn(copy);
  const bool hasPurse = !purse.IsNull();
  // The balance includes the paid coins: 500 with 120 paid is answered as 120 paid and 380 free.
  const int64_t all = hasPurse ? purse["balance"].AsInteger() : 0;
  const int64_t paid = hasPurse ? purse["paid"].AsInteger() : 0;
  return JsonValue::Object()
      .Set("resultCode", 0)
      .Set("paidHardCurrency", AsInt32(paid))
      .Set("freeHardCurrency", AsInt32(all - paid))
      .Set("refreshTimestampInMillis", request.nowMs)
      .Set("showPaidHardCurrency", HasBoughtCoins(copy))
      .Set("isBalanceInfoAvailable", !copy.IsNull())
      .Set("hasPerformedAnyTransactions", hasPurse);
}

}  // namespace stand_ins
