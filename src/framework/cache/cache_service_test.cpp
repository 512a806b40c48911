/*
 * Drives the cache service through manual frames and a manual clock, over files in a temporary
 * folder. Frame time decides when a clearing runs, and the clock decides what has expired by then,
 * so the tests move the two separately. Results are read from the saved journal, the files and the
 * log.
 */
#include "framework/cache/cache_service.h"

#include "base/json_value.h"
#include "framework/persistence/persistence.h"
#include "framework/testing/assertions.h"
#include "framework/testing/manual_time_provider.h"
#include "framework/testing/test_context.h"

namespace framework {
namespace {

struct Bundles : IBundleCache {
  void MarkAsUsed(const std::string& name, const std::string&) override { used += name; }
  bool ClearAllCachedVersions(const std::string&) override { return willing; }

  std::string used;
  bool willing = false;
};

class Caches : public testing::Test {
 protected:
  // The root is one level down, so that paths such as ../outside still end in the temporary
  // folder.
  Caches() { Persistence::SetRoot(folder.Path() / "data"); }
  ~Caches() override { Persistence::SetRoot({}); }

  void Pass(float seconds) {
    frames.Step(seconds);
    cache.LateTick();
  }
  static base::JsonValue Saved() {
    return base::JsonValue::Parse(Persistence::ReadAllText("CacheJournal.json").value());
  }

  TestContext context;
  TemporaryFolder folder;
  ManualFrames frames;
  ManualTimeProvider time{base::DateTime::FromUnixSeconds(1000)};
  // Declared last, so it is destroyed before the clock and the frames that it refers to.
  CacheService cache{time, frames};
};

TEST_F(Caches, KeepTheirJournalAndDeleteWhatHasExpiredOnceAnHour) {
  Bundles& bundles = context.Add<IBundleCache, Bundles>();
  Persistence::WriteAllText("Content/1/catalog", "x");
  frames.StartCoroutine(cache.Initialize());
  cache.Cache(std::make_shared<FileEntry>("Content/1", base::UnixTimestamp{5}));
  cache.Cache(std::make_shared<BundleEntry>("b", base::UnixTimestamp{9000}, "Cup", "ff"));
  // Takes the place of the file entry with the same key, so it comes before the bundle in the
  // journal.
  cache.Cache(std::make_shared<DirectoryEntry>("Content/1", base::UnixTimestamp{1000}));
  // Runs the first clearing with the clock at 1000: an expiry of 1000 has not passed yet, so both
  // entries stay.
  Pass(30);
  EXPECT_EQ(bundles.used, "b");
  EXPECT_EQ(Saved().ToString(),
            R"({"Entries":[{"$type":"Core.Cache.DirectoryEntry, Core.Cache","Key":"Content/1","Expiry":1000},)"
            R"({"$type":"Core.Cache.BundleEntry, Core.Cache","Key":"b","Expiry":9000,"Name":"Cup","Hash":"ff"}]})");
  EXPECT_EQ(CacheJournal::Parse(Saved().ToString())->Get("b")->ToString(), "Cup (b)");

  time.Advance(base::TimeSpan::FromSeconds(1));
  cache.Purge("b");
  // One second short of an hour since the first clearing, so the expired directory is still there.
  Pass(3599);
  EXPECT_TRUE(Persistence::DirectoryExists("Content/1"));
  Pass(1);
  EXPECT_FALSE(Persistence::DirectoryExists("Content/1"));
  // The purged bundle was tried too, but its cache refused, so the entry waits for the next
  // clearing.
  EXPECT_NE(cache.Fetch<BundleEntry>("b"), nullptr);
  bundles.willing = true;
  Pass(3600);
  EXPECT_EQ(Saved().ToString(), R"({"Entries":[]})");
}

TEST_F(Caches, NeverDeleteOutsideTheirOwnItem) {
  Persistence::WriteAllText("PlayerData/save", "precious");
  Persistence::WriteAllText("Content/catalog", "x");
  Persistence::WriteAllText("../outside/file", "precious");
  frames.StartCoroutine(cache.Initialize());
  const std::string outside = folder.Path() / "outside";
  for (const std::string& key :
       std::vector<std::string>{"", ".", "Content/.", "Content/../PlayerData", "../outside", outside}) {
    cache.Cache(std::make_shared<DirectoryEntry>(key, base::UnixTimestamp{}));
  }
  cache.Cache(std::make_shared<FileEntry>(outside + "/file", base::UnixTimestamp{}));
  Pass(30);
  for (const char* file : {"PlayerData/save", "Content/catalog", "../outside/file"})
    EXPECT_TRUE(Persistence::FileExists(file));
  // Six directories and one file, each refused with a warning and dropped.
  EXPECT_EQ(context.log.Warnings().size(), 7u);
  EXPECT_EQ(Saved().ToString(), R"({"Entries":[]})");
}

TEST(CacheJournals, AreReadOnlyFromTextsWhoseTypesFit) {
  // One entry whose type is absent or does not fit spoils the whole text.
  for (const char* text : {" ", "null", "{", R"({"Entries":[{"$type":"Unknown"}]})", R"({"Entries":[{"Key":"a"}]})",
                           R"({"Entries":[{"$type":"ActionPrioritySettings"}]})"}) {
    EXPECT_FALSE(CacheJournal::Parse(text)) << text;
  }
}

}  // namespace
}  // namespace framework
