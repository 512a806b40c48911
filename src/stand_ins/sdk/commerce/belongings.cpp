#include "stand_ins/sdk/commerce/belongings.h"

#include <fmt/format.h>

#include <array>

#include "base/text.h"

namespace stand_ins {
namespace {

using base::JsonValue;

struct Table {
  std::string_view name;
  // After the user's.
  std::string_view columns;
  // What becomes of a row of the copy that is here already. Empty for a table that isn't copied.
  std::string_view onConflict;
};

constexpr std::array tables{
    Table{"balances",
          "item INTEGER, balance INTEGER CHECK (balance >= 0), paid INTEGER NOT NULL DEFAULT 0, UNIQUE (user, item)",
          "DO UPDATE SET balance = MIN(balance + excluded.balance, 4294967295), paid = paid + excluded.paid"},
    Table{"journal",
          "number INTEGER PRIMARY KEY, item INTEGER, delta INTEGER, balance INTEGER, type INTEGER, reference TEXT, "
          "feature INTEGER, details TEXT",
          ""},
    Table{"server_credits", "item INTEGER, amount INTEGER", "DO NOTHING"},
    Table{"orders", "id TEXT PRIMARY KEY, sku TEXT, user_data TEXT, outcome INTEGER", "DO NOTHING"},
    Table{"claims", "id TEXT PRIMARY KEY, items TEXT, popup_prefix TEXT", "DO NOTHING"},
    Table{"deliveries", "id TEXT PRIMARY KEY, items TEXT, accepted INTEGER", "DO NOTHING"},
};

// All but the user's; none if there is no such table.
std::vector<std::string> ColumnsOf(Database& database, std::string_view table) {
  std::vector<std::string> names;
  const auto rows = database.Query("SELECT name FROM pragma_table_info(?) WHERE name != 'user'", {std::string(table)});
  for (const SqlRow& row : rows) names.push_back(row[0].Text());
  return names;
}

void MakeTable(Database& database, const Table& table) {
  if (database.First("SELECT 1 FROM pragma_table_info(?) WHERE name = 'user'", {std::string(table.name)})) return;
  const std::string oldColumns = base::Join(ColumnsOf(database, table.name), ", ");
  if (!oldColumns.empty()) database.Execute(fmt::format("ALTER TABLE {} RENAME TO without_users", table.name));
  database.Execute(fmt::format("CREATE TABLE {} (user INTEGER NOT NULL, {})", table.name, table.columns));
  if (oldColumns.empty()) return;
  database.Execute(fmt::format("INSERT INTO {0} (user, {1}) SELECT 0, {1} FROM without_users ORDER BY rowid",
                               table.name, oldColumns));
  database.Execute("DROP TABLE without_users");
}

JsonValue JsonOf(const SqlValue& value) {
  if (value.IsNull()) return {};
  return value.IsInteger() ? JsonValue(value.Integer()) : JsonValue(value.Text());
}

SqlValue SqlOf(const JsonValue& value) {
  if (value.IsNull()) return {};
  return value.GetKind() == JsonValue::Kind::Number ? SqlValue(value.AsInteger()) : SqlValue(value.AsText());
}

}  // namespace

void Belongings::MakeTables() {
  database.Transaction([this] {
    for (const Table& table : tables) MakeTable(database, table);
  });
}

void Belongings::HandOver(int64_t from, int64_t to) {
  for (const Table& table : tables) {
    database.Execute(fmt::format("UPDATE OR IGNORE {} SET user = ? WHERE user = ?", table.name), {to, from});
  }
}

void Belongings::Erase(int64_t user) {
  database.Transaction([&] {
    for (const Table& table : tables)
      database.Execute(fmt::format("DELETE FROM {} WHERE user = ?", table.name), {user});
  });
}

JsonValue Belongings::Of(int64_t user) {
  JsonValue copy = JsonValue::Object();
  for (const Table& table : tables) {
    if (table.onConflict.empty()) continue;
    const std::vector<std::string> columns = ColumnsOf(database, table.name);
    const auto query =
        fmt::format("SELECT {} FROM {} WHERE user = ? ORDER BY rowid", base::Join(columns, ", "), table.name);
    JsonValue rows = JsonValue::Array();
    for (const SqlRow& row : database.Query(query, {user})) {
      JsonValue members = JsonValue::Object();
      for (size_t column = 0; column < columns.size(); ++column) members.Set(columns[column], JsonOf(row[column]));
      rows.Append(std::move(members));
    }
    copy.Set(table.name, std::move(rows));
  }
  return copy;
}

void Belongings::Add(int64_t user, const JsonValue& copy) {
  for (const Table& table : tables) {
    if (table.onConflict.empty()) continue;
    const std::vector<std::string> columns = ColumnsOf(database, table.name);
    const std::vector<std::string> marks(columns.size(), "?");
    const auto insert = fmt::format("INSERT INTO {} (user, {}) VALUES (?, {}) ON CONFLICT {}", table.name,
                                    base::Join(columns, ", "), base::Join(marks, ", "), table.onConflict);
    for (const JsonValue& row : copy[table.name].Items()) {
      std::vector<SqlValue> values{user};
      for (const std::string& column : columns) values.push_back(SqlOf(row[column]));
      database.Execute(insert, values);
    }
  }
}

}  // namespace stand_ins
