#include "stand_ins/sdk/commerce/ledger.h"

#include <fmt/core.h>

#include "base/digest.h"
#include "base/errors.h"
#include "base/text.h"
#include "stand_ins/sdk/world.h"

namespace stand_ins {
namespace {

constexpr int64_t journalLength = 5000;
constexpr int64_t realMoneyPurchase = 300;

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

uint32_t Ledger::Balance(int64_t item) {
  const int64_t user = world.Owner();
  const auto row = world.Db().First("SELECT balance FROM balances WHERE user = ? AND item = ?", {user, item});
  return row ? static_cast<uint32_t>((*row)[0].Integer()) : 0;
}

std::vector<int64_t> Ledger::Items() {
  std::vector<int64_t> items;
  for (const SqlRow& row : world.Db().Query("SELECT item FROM balances WHERE user = ?", {world.Owner()})) {
    items.push_back(row[0].Integer());
  }
  return items;
}

std::optional<int64_t> Ledger::Change(int64_t item, int64_t delta, const native::InventoryTrackingMetadata& reason) {
  const int64_t user = world.Owner();
  const int64_t bought = reason.TransactionType == realMoneyPurchase ? std::max<int64_t>(delta, 0) : 0;
  Database& database = world.Db();
  std::optional<int64_t> number;
  database.Transaction([&] {
    const int64_t balance = Balance(item) + delta;
    if (!std::in_range<uint32_t>(balance)) return;
    database.Execute(
        "INSERT INTO balances VALUES (?, ?, ?, ?) "
        "ON CONFLICT DO UPDATE SET balance = excluded.balance, paid = MIN(paid + excluded.paid, excluded.balance)",
        {user, item, balance, bought});
    database.Execute("INSERT INTO journal VALUES (?, NULL, ?, ?, ?, ?, ?, ?, ?)",
                     {user, item, delta, balance, reason.TransactionType, reason.TransactionRef.value_or(""),
                      reason.GameFeatureId, reason.Details});
    number = database.First("SELECT last_insert_rowid()")->front().Integer();
    database.Execute("DELETE FROM journal WHERE number <= ?", {*number - journalLength});
  });
  return number;
}

std::string Ledger::Journal() {
  const auto rows = world.Db().Query(
      "SELECT item, delta, balance, type, reference FROM journal WHERE user = ? ORDER BY number", {world.Owner()});
  std::string lines;
  for (const SqlRow& row : rows) {
    lines += fmt::format("{} {} {} {} {}\n", row[0].Integer(), row[1].Integer(), row[2].Integer(), row[3].Integer(),
                         row[4].Text());
  }
  return lines;
}

std::string Ledger::Statement(int64_t after) {
  const auto rows = world.Db().Query(
      "SELECT number, item, delta, balance, feature, type, REPLACE(COALESCE(details, ''), char(10), ' ') FROM journal "
      "WHERE user = ? AND number > ? ORDER BY number",
      {world.Owner(), after});
  std::string lines;
  for (const SqlRow& row : rows) {
    lines += fmt::format("{} {} {} {} {} {} {}\n", row[0].Integer(), row[1].Integer(), row[2].Integer(),
                         row[3].Integer(), row[4].Integer(), row[5].Integer(), row[6].Text());
  }
  return lines;
}

std::string Ledger::Gift(const std::string& items, const std::optional<std::string>& popupPrefix) {
  const std::string id = base::NewGuid();
  CreditOnServer(Quantity::ParseList(items));
  world.Db().Execute("INSERT INTO claims VALUES (?, ?, ?, ?)", {world.Owner(), id, items, popupPrefix});
  return id;
}

void Ledger::CreditOnServer(const std::vector<Quantity>& quantities) {
  for (const auto& [item, amount] : quantities) {
    world.Db().Execute("INSERT INTO server_credits VALUES (?, ?, ?)", {world.Owner(), item, amount});
  }
}

std::vector<int64_t> Ledger::CollectFromServer() {
  const int64_t user = world.Owner();
  Database& database = world.Db();
  std::vector<int64_t> changed;
  database.Transaction([&] {
    const auto credits =
        database.Query("SELECT item, SUM(amount) FROM server_credits WHERE user = ? GROUP BY item", {user});
    for (const SqlRow& row : credits) {
      if (Change(row[0].Integer(), row[1].Integer(), {.Details = "server"})) changed.push_back(row[0].Integer());
    }
    database.Execute("DELETE FROM server_credits WHERE user = ?", {user});
  });
  return changed;
}

}  // namespace stand_ins
