/*
 * Checks what opening a database does with a damaged file and with one that another connection has
 * locked. The fixture gives each test a folder of its own and collects reported errors in
 * `reports`. Damage must lead to a report and a renamed copy, a lock to an exception and an
 * untouched file.
 */
#include "stand_ins/storage/database.h"

#include <gtest/gtest.h>

#include <fstream>

#include "base/digest.h"
#include "base/errors.h"

namespace stand_ins {
namespace {

class DatabaseFile : public testing::Test {
 protected:
  DatabaseFile() { std::filesystem::create_directory(folder); }
  ~DatabaseFile() override {
    // The installed reporter captures this fixture, so the earlier one must be back before
    // `reports` is destroyed.
    base::SetErrorReporter(earlierReporter);
    std::filesystem::remove_all(folder);
  }

  static std::string ContentOf(const std::string& path) {
    std::ifstream stream(path);
    return {std::istreambuf_iterator<char>(stream), {}};
  }

  const std::filesystem::path folder = testing::TempDir() + base::NewGuid();
  const std::string file = folder / "data.sqlite";
  // Declared before `earlierReporter`, whose initialiser installs the lambda that writes here.
  std::vector<std::string> reports;
  const base::ErrorReporter earlierReporter =
      base::SetErrorReporter([this](const std::exception_ptr& error) { reports.push_back(base::MessageOf(error)); });
};

TEST_F(DatabaseFile, EveryDamagedOneIsKeptUnderANameOfItsOwnAndBegunAnew) {
  Database(file).Set("name", std::string(20000, 'a'));
  const std::string intact = ContentOf(file);
  const auto withNoise = [&](size_t from, size_t count) {
    return std::string(intact).replace(from, count, count, '\x93');
  };
  // The endings count up because files set aside in earlier rounds stay in the folder, so the
  // order of the cases matters.
  const std::pair<const char*, std::string> cases[] = {
      {".damaged", withNoise(0, intact.size())}, {".damaged2", intact.substr(0, intact.size() / 2)},
      {".damaged3", withNoise(4096, 4096)},  // The table's page, which opening alone never reads.
      {".damaged4", withNoise(44, 4)},       // The number of the schema's format.
      {".damaged5", withNoise(18, 1)},       // The version that may write.
  };
  for (const auto& [ending, damaged] : cases) {
    SCOPED_TRACE(ending);
    std::ofstream(file) << damaged;
    EXPECT_EQ(Database(file).Get("name"), std::nullopt);
    Database(file).Set("name", "new");
    EXPECT_EQ(Database(file).Get("name"), "new");
    EXPECT_TRUE(ContentOf(file + ending) == damaged);
    // Three openings give one report, from the first. The exchange empties the list for the next
    // case.
    EXPECT_EQ(std::exchange(reports, {}).size(), 1u);
  }
}

TEST_F(DatabaseFile, OneThatIsOnlyLockedStaysWhereItIs) {
  {
    Database holder(file);
    // In this mode SQLite keeps its lock after a write has ended, so `holder` still blocks the
    // second opening.
    holder.Execute("PRAGMA locking_mode = EXCLUSIVE");
    holder.Set("name", "kept");
    EXPECT_THROW(Database{file}, base::IoError);
  }
  EXPECT_EQ(Database(file).Get("name"), "kept");
  EXPECT_TRUE(reports.empty());
}

}  // namespace
}  // namespace stand_ins
