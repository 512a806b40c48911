#include "stand_ins/sdk/commerce/ledger.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/text.h"

namespace stand_ins {
namespace {

constexpr int64_t journalLength = 5000;

}  // namespace

std::vector<Quantity> Quantity::ParseList(const std::string& text) {
  std::vector<Quantity> quantities;
  for (const std::string& word : base::Split(text, ' ')) {
    const std::vector<std::string> parts = base::Split(word, '*');
    const auto item = base::ParseInt64(parts.front());
    const auto amount = base::ParseInt64(parts.back());
    if (parts.size() != 2 || !item || !amount) throw base::FormatError(fmt::format("'{}' is not ITEM*AMOUNT.", word));
    quantities.push_back({*item, *amount});
  }
  return quantities;
}

Ledger::Ledger(Database& database) : database(database) {
  database.Execute(
      "CREATE TABLE IF NOT EXISTS balances (item INTEGER PRIMARY KEY, balance INTEGER CHECK (balance >= 0))");
  database.Execute(
      "CREATE TABLE IF NOT EXISTS journal (number INTEGER PRIMARY KEY, item INTEGER, delta INTEGER, balance INTEGER, "
      "type INTEGER, reference TEXT, feature INTEGER, details TEXT)");
  database.Execute("CREATE TABLE IF NOT EXISTS server_credits (item INTEGER, amount INTEGER)");
}

uint32_t Ledger::Balance(int64_t item) {
  const auto row = database.First("SELECT balance FROM balances WHERE item = ?", {item});
  return row ? static_cast<uint32_t>((*row)[0].Integer()) : 0;
}

std::optional<int64_t> Ledger::Change(int64_t item, int64_t delta, const native::InventoryTrackingMetadata& reason) {
  std::optional<int64_t> number;
  database.Transaction([&] {
    const int64_t balance = Balance(item) + delta;
    if (!std::in_range<uint32_t>(balance)) return;
    database.Execute("REPLACE INTO balances VALUES (?, ?)", {item, balance});
    database.Execute("INSERT INTO journal VALUES (NULL, ?, ?, ?, ?, ?, ?, ?)",
                     {item, delta, balance, reason.TransactionType, reason.TransactionRef.value_or(""),
                      reason.GameFeatureId, reason.Details});
    number = database.First("SELECT last_insert_rowid()")->front().Integer();
    database.Execute("DELETE FROM journal WHERE number <= ?", {*number - journalLength});
  });
  return number;
}

std::string Ledger::Journal() {
  std::string lines;
  for (const SqlRow& row :
       database.Query("SELECT item, delta, balance, type, reference FROM journal ORDER BY number")) {
    lines += fmt::format("{} {} {} {} {}\n", row[0].Integer(), row[1].Integer(), row[2].Integer(), row[3].Integer(),
                         row[4].Text());
  }
  return lines;
}

void Ledger::CreditOnServer(const std::vector<Quantity>& quantities) {
  for (const auto& [item, amount] : quantities)
    database.Execute("INSERT INTO server_credits VALUES (?, ?)", {item, amount});
}

std::vector<int64_t> Ledger::CollectFromServer() {
  std::vector<int64_t> changed;
  database.Transaction([&] {
    for (const SqlRow& row : database.Query("SELECT item, SUM(amount) FROM server_credits GROUP BY item")) {
      if (Change(row[0].Integer(), row[1].Integer(), {.Details = "server"})) changed.push_back(row[0].Integer());
    }
    database.Execute("DELETE FROM server_credits");
  });
  return changed;
}

}  // namespace stand_ins
