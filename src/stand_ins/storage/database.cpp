/*
 * Runs SQL on a single SQLite connection and turns its failures into exceptions. A query takes its
 * compiled statement from a map by its text, binds the values, collects all rows and leaves the
 * statement ready for the next use. Opening checks the whole file before anything is written; a
 * damaged one is renamed and a new one takes its place, while other failures, such as a lock, go
 * to the caller.
 */
#include "stand_ins/storage/database.h"

#include <fmt/core.h>
#include <sqlite3.h>

#include <utility>

#include "base/errors.h"
#include "base/subscription.h"

namespace stand_ins {
namespace {

// How long a statement waits for another connection's lock before it fails.
constexpr int busyTimeoutMs = 2000;

int Bind(sqlite3_stmt* statement, int position, const SqlValue& value) {
  if (value.IsNull()) return sqlite3_bind_null(statement, position);
  if (value.IsInteger()) return sqlite3_bind_int64(statement, position, value.Integer());
  // SQLITE_TRANSIENT makes SQLite copy the text, so the value needn't outlive the call.
  return sqlite3_bind_text64(statement, position, value.Text().data(), value.Text().size(), SQLITE_TRANSIENT,
                             SQLITE_UTF8);
}

SqlValue ColumnOf(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL:
      return {};
    case SQLITE_INTEGER:
      return sqlite3_column_int64(statement, column);
    default:
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
      // The length is asked for after the text, because fetching the text may convert the value
      // and change its size. Giving it explicitly keeps zero bytes inside the text.
      return std::string(text, sqlite3_column_bytes(statement, column));
  }
}

SqlRow RowOf(sqlite3_stmt* statement) {
  SqlRow row;
  for (int column = 0; column < sqlite3_column_count(statement); ++column) row.push_back(ColumnOf(statement, column));
  return row;
}

// Lets the constructor tell damage from other failures. Everybody else can catch it as an IoError.
struct DamageError : base::IoError {
  using IoError::IoError;
};

// Answers the new name. The write-ahead log goes along: it holds the newest rows, and doesn't belong to a new file.
std::string SetAside(const std::string& file) {
  // The first is called x.damaged, the next x.damaged2, so no earlier one is overwritten.
  std::string name = file + ".damaged";
  for (int number = 2; std::filesystem::exists(name); ++number) name = fmt::format("{}.damaged{}", file, number);
  // The database itself goes last: if its log can't be moved, it stays where it was. The other two
  // are often missing, which is no error.
  for (const char* ending : {"-shm", "-wal", ""}) {
    std::error_code error;
    std::filesystem::rename(file + ending, name + ending, error);
    if (error && error != std::errc::no_such_file_or_directory) {
      throw base::IoError(fmt::format("The database {} is damaged, and cannot be moved: {}", file, error.message()));
    }
  }
  return name;
}

}  // namespace

Database::Database(const std::filesystem::path& file) {
  try {
    Open(file);
  } catch (const DamageError& damage) {
    // Open has closed the connection by now, so nothing holds the file while it is renamed. A
    // failure of the second attempt goes to the caller.
    const std::string kept = SetAside(file);
    base::ReportError(std::make_exception_ptr(base::IoError(
        fmt::format("The database {} is damaged, and is kept as {}: {}", file.string(), kept, damage.what()))));
    Open(file);
  }
}

Database::~Database() {
  Close();
}

std::vector<SqlRow> Database::Query(const std::string& sql, const std::vector<SqlValue>& values) {
  sqlite3_stmt* statement = Prepared(sql);
  // Runs on exceptions too. A statement that isn't reset could keep its lock, and old values would
  // stay bound for the next use.
  const base::Subscription reset([statement] {
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
  });
  int position = 0;
  for (const SqlValue& value : values) Check(Bind(statement, ++position, value));

  // All rows are read before the return, so a caller may run the same SQL again while going
  // through them.
  std::vector<SqlRow> rows;
  int result = SQLITE_OK;
  while ((result = sqlite3_step(statement)) == SQLITE_ROW) rows.push_back(RowOf(statement));
  Check(result);
  return rows;
}

std::optional<SqlRow> Database::First(const std::string& sql, const std::vector<SqlValue>& values) {
  std::vector<SqlRow> rows = Query(sql, values);
  if (rows.empty()) return std::nullopt;
  return std::move(rows.front());
}

void Database::Transaction(const std::function<void()>& work) {
  // Autocommit is off inside a transaction. An inner call then uses a savepoint, so its failure
  // undoes only its own work if the outer one catches it. All can share a name, as SQLite takes
  // the latest.
  const bool isOutermost = sqlite3_get_autocommit(connection) != 0;
  Execute(isOutermost ? "BEGIN IMMEDIATE" : "SAVEPOINT work");
  try {
    work();
    Execute(isOutermost ? "COMMIT" : "RELEASE work");
  } catch (...) {
    // The result is ignored, so that the original exception is the one that gets out. ROLLBACK TO
    // leaves its savepoint open, hence the RELEASE.
    sqlite3_exec(connection, isOutermost ? "ROLLBACK" : "ROLLBACK TO work; RELEASE work", nullptr, nullptr, nullptr);
    throw;
  }
}

int64_t Database::ChangeCount() const {
  return sqlite3_total_changes64(connection);
}

std::optional<std::string> Database::Get(const std::string& key) {
  const auto row = First("SELECT value FROM named_values WHERE key = ?", {key});
  if (!row) return std::nullopt;
  return row->front().Text();
}

void Database::Set(const std::string& key, const std::string& value) {
  Execute("INSERT OR REPLACE INTO named_values VALUES (?, ?)", {key, value});
}

void Database::Remove(const std::string& key) {
  Execute("DELETE FROM named_values WHERE key = ?", {key});
}

void Database::Open(const std::filesystem::path& file) {
  // A constructor that throws runs no destructor, so a failed attempt must close the connection
  // itself.
  base::Subscription closeOnFailure([this] {
    // Closing would otherwise write the log into a file that is to be kept as it is.
    if (connection) sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    Close();
  });
  // An empty path gives a database in memory.
  Check(sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &connection));
  sqlite3_busy_timeout(connection, busyTimeoutMs);
  CheckIntegrity();
  // A commit reaches the system at once, but doesn't make the frame wait for the disk.
  Execute("PRAGMA journal_mode = WAL");
  Execute("PRAGMA synchronous = NORMAL");
  Execute("CREATE TABLE IF NOT EXISTS named_values (key TEXT PRIMARY KEY, value TEXT NOT NULL)");
  closeOnFailure.Detach();
}

void Database::CheckIntegrity() {
  // Asked before the first read, while it can only tell how the file was opened. If the answer
  // changes later, the header is the cause.
  const bool isFileReadOnly = sqlite3_db_readonly(connection, "main") != 0;
  try {
    const std::string verdict = First("PRAGMA integrity_check(1)").value().front().Text();
    if (verdict != "ok") throw DamageError(verdict);
  } catch (const base::IoError& error) {
    // Noise in the header can pass for an unknown format...
    if (sqlite3_errcode(connection) == SQLITE_ERROR) throw DamageError(error.what());
    // Keeps the type: damage stays damage, and a lock stays an ordinary error.
    throw;
  }
  // ...or for one that may only be read.
  if (!isFileReadOnly && sqlite3_db_readonly(connection, "main") != 0) throw DamageError("Its header forbids writing.");
}

sqlite3_stmt* Database::Prepared(const std::string& sql) {
  // A reference into the map, so preparing fills the entry. If that fails it stays null and is
  // tried again next time. Entries stay until Close, so values belong in parameters and not in the
  // text.
  sqlite3_stmt*& statement = statements[sql];
  if (!statement) Check(sqlite3_prepare_v2(connection, sql.c_str(), -1, &statement, nullptr));
  return statement;
}

void Database::Check(int result) const {
  if (result == SQLITE_OK || result == SQLITE_DONE) return;
  const std::string message = fmt::format("Database error: {}", sqlite3_errmsg(connection));
  // A locked file or a full disk is no damage.
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) throw DamageError(message);
  throw base::IoError(message);
}

void Database::Close() {
  // SQLite refuses to close a connection that still has statements. Both members are emptied, so a
  // second call does nothing and Open can start afresh.
  for (const auto& [sql, statement] : std::exchange(statements, {})) sqlite3_finalize(statement);
  sqlite3_close(std::exchange(connection, nullptr));
}

}  // namespace stand_ins
