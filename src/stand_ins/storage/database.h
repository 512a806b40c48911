#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace stand_ins {

// A column of a result, or a value for a `?`.
class SqlValue {
 public:
  SqlValue() = default;
  template <std::integral Integer>
  SqlValue(Integer number) : value(static_cast<int64_t>(number)) {}
  SqlValue(std::string text) : value(std::move(text)) {}
  SqlValue(const char* text) : value(std::string(text)) {}
  SqlValue(const std::optional<std::string>& text) : SqlValue(text ? SqlValue(*text) : SqlValue()) {}

  bool IsNull() const { return std::holds_alternative<std::monostate>(value); }
  bool IsInteger() const { return std::holds_alternative<int64_t>(value); }
  int64_t Integer() const { return std::get<int64_t>(value); }
  const std::string& Text() const { return std::get<std::string>(value); }

 private:
  std::variant<std::monostate, int64_t, std::string> value;
};

using SqlRow = std::vector<SqlValue>;

// An SQLite file. What a call has written survives a kill of the process. Failures are `base::IoError`s.
class Database {
 public:
  // An empty path gives a database in memory. A damaged file is reported, kept as NAME.damaged and begun anew.
  explicit Database(const std::filesystem::path& file);
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;
  ~Database();

  // Runs one statement. Values go in through `?`, never into the text.
  std::vector<SqlRow> Query(const std::string& sql, const std::vector<SqlValue>& values = {});
  std::optional<SqlRow> First(const std::string& sql, const std::vector<SqlValue>& values = {});
  void Execute(const std::string& sql, const std::vector<SqlValue>& values = {}) { Query(sql, values); }

  // All of the work's changes are kept, or none when it fails. Transactions may nest.
  void Transaction(const std::function<void()>& work);

  // Rises with every row that is written or deleted.
  int64_t ChangeCount() const;

  // Single texts by name, for what needs no table of its own.
  std::optional<std::string> Get(const std::string& key);
  void Set(const std::string& key, const std::string& value);
  void Remove(const std::string& key);

 private:
  void Open(const std::filesystem::path& file);
  void CheckIntegrity();
  sqlite3_stmt* Prepared(const std::string& sql);
  void Check(int result) const;
  void Close();

  sqlite3* connection = nullptr;
  std::map<std::string, sqlite3_stmt*> statements;
};

}  // namespace stand_ins
