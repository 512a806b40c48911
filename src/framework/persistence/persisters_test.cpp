#include "framework/persistence/persisters.h"

#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <fstream>

#include "base/random.h"
#include "framework/persistence/disk_reserve.h"
#include "framework/persistence/json_serializers.h"
#include "framework/persistence/persistence.h"
#include "framework/persistence/save_together.h"
#include "framework/testing/assertions.h"
#include "framework/testing/small_disk.h"
#include "framework/testing/test_context.h"

namespace framework {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

ENUM(Mood, Calm, Merry);

struct Progress {
  static void Describe(base::Describing<Progress>& type) { type.FIELD(level).FIELD(mood).FIELD(diary); }

  int64_t level = 1;
  Mood mood = Mood::Merry;
  std::string diary = {};
};

class Saves : public testing::Test {
 protected:
  Saves() { SaveSteps::Cover(path.parent_path()); }
  ~Saves() override { SaveSteps::Leave(); }

  std::string Content() const {
    std::ifstream stream(path);
    return {std::istreambuf_iterator<char>(stream), {}};
  }

  TestContext context;
  TemporaryFolder folder;
  fs::path path = folder.Path() / "PlayerData/Progress.json";
  BelgorJsonSerializer serializer{false};
  std::shared_ptr<IDataPersister> file =
      std::make_shared<JsonFileDataPersister>(serializer, [this](const DataType&) { return path; });
  std::shared_ptr<DataPersisterWithCachedValue> chain =
      WithCaching(WithDefault<Progress>(file, [] { return Progress{3}; }));
  Persisted<Progress> progress{*chain};
};

TEST_F(Saves, TheDefaultIsOneObjectAndReachesTheDiskWithTheFirstSave) {
  const auto first = progress.Get();
  EXPECT_EQ(progress.Get(), first);
  EXPECT_FALSE(fs::exists(path));

  progress.Modify([](Progress& data) { ++data.level; });
  EXPECT_EQ(Content(), "\xEF\xBB\xBF{\"level\":4,\"mood\":1,\"diary\":\"\"}");
  chain->InvalidateCachedValue<Progress>();
  EXPECT_NE(progress.Get(), first);
  EXPECT_EQ(progress.Value().level, 4);

  progress.Delete();
  EXPECT_EQ(progress.Value().level, 3);
  progress.Update(nullptr);
  EXPECT_EQ(progress.Get(), nullptr);
  chain->InvalidateAllCachedValues();
  EXPECT_EQ(progress.Value().level, 3);
}

TEST_F(Saves, ABlankFileIsMissingAndADamagedOneFailsEveryRead) {
  Persistence::WriteAllText(path, " \r\n");
  EXPECT_EQ(file->Get<Progress>(), nullptr);
  Persistence::WriteAllText(path, "{\"level\":");
  EXPECT_THROW(progress.Get(), base::JsonError);
  EXPECT_THAT(context.log.Errors(), ElementsAre(HasSubstr("JSON content: {\"level\":")));
  EXPECT_THROW(progress.Get(), base::JsonError);
  EXPECT_EQ(Content(), "{\"level\":");
}

TEST_F(Saves, MappedJsonNamesEnumerationsAndPassesOverUnknownMembers) {
  const LibraryJsonSerializer mapped(false);
  EXPECT_THAT(mapped.Serialize(Progress{}), HasSubstr("\"mood\":\"Merry\""));
  Progress existing{9};
  mapped.DeserializeInto(R"({"mood":"Calm","unknown":[1]})", existing);
  EXPECT_EQ(existing.level, 9);
  EXPECT_EQ(existing.mood, Mood::Calm);
}

// In a child process, so that what it does to its rights and limits stays there.
class FailingSaves : public Saves {
 protected:
  void ExpectLoggedAndHarmless(std::function<void()> obstruct, const std::string& diary) {
    progress.Update(Progress{5});
    const pid_t child = fork();
    if (child == 0) {
      obstruct();
      progress.Update(Progress{6, Mood::Calm, diary});
      const auto complaint = StartsWith("JsonFileDataPersister: Failed to safely write JSON to " + path.string());
      _exit(testing::Value(context.log.Errors(), ElementsAre(complaint)) && progress.Value().level == 6 ? 0 : 1);
    }
    int status = -1;
    waitpid(child, &status, 0);
    fs::permissions(path.parent_path(), fs::perms::owner_all);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(file->Get<Progress>()->level, 5);
  }
};

TEST_F(FailingSaves, AFullDiskLeavesTheEarlierFile) {
  const auto fillDisk = [this] { fs::create_symlink("/dev/full", path.string() + ".tmp"); };
  const auto leaveTenBytes = [] {
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit limit{10, 10};
    setrlimit(RLIMIT_FSIZE, &limit);
  };
  ExpectLoggedAndHarmless(leaveTenBytes, std::string(100'000, 'x'));
  ExpectLoggedAndHarmless(leaveTenBytes, "short");
  ExpectLoggedAndHarmless(fillDisk, "short");
}

TEST_F(FailingSaves, AReadOnlyFolderLeavesTheEarlierFile) {
  const auto protect = [this] {
    constexpr uid_t nobody = 65534;
    fs::permissions(path.parent_path(), static_cast<fs::perms>(0555));
    if (geteuid() == 0 && setuid(nobody) != 0) _exit(2);
  };
  ExpectLoggedAndHarmless(protect, "short");
}

TEST_F(Saves, WhatIsRefusedIsReadBackAndReachesTheDiskWithTheNextSaveOrNotAtAll) {
  const fs::path step = path.parent_path() / "unfinished.step";
  const auto refuseOnce = [](const fs::path& file) { fs::create_symlink("/dev/full", file.string() + ".tmp"); };
  progress.Update(Progress{5});
  refuseOnce(path);
  progress.Update(Progress{6});
  EXPECT_FALSE(SaveSteps::IsAllOnTheDisk());
  EXPECT_EQ(file->Get<Progress>()->level, 6);
  EXPECT_THAT(Content(), HasSubstr("\"level\":5"));

  refuseOnce(step);
  const fs::path other = path.parent_path() / "Other.json";
  SaveSteps::Save(other, "{}");
  EXPECT_FALSE(fs::exists(other));
  SaveSteps::TryAgain();
  EXPECT_TRUE(SaveSteps::IsAllOnTheDisk());
  EXPECT_TRUE(fs::exists(other));
  EXPECT_FALSE(fs::exists(step));
  EXPECT_THAT(Content(), HasSubstr("\"level\":6"));

  refuseOnce(path);
  progress.Update(Progress{7});
  EXPECT_FALSE(SaveSteps::IsAllOnTheDisk());
  EXPECT_THAT(context.log.Errors(), testing::SizeIs(3));
}

// The game's files on a disk of their own.
class SavesOnAFullDisk : public Saves {
 protected:
  SavesOnAFullDisk() {
    if (*SmallDisk::Obstacle()) return;
    disk.emplace(path.parent_path(), 8);
    EXPECT_FALSE(DiskReserve::KeepIn(path.parent_path()));
    progress.Update(Progress{5});
    disk->Fill();
  }
  ~SavesOnAFullDisk() override { DiskReserve::Leave(); }

  void SetUp() override {
    if (!disk) GTEST_SKIP() << SmallDisk::Obstacle();
  }
  int64_t LevelOnTheDisk() { return Content().find("\"level\":6") == std::string::npos ? 5 : 6; }

  std::optional<SmallDisk> disk;
};

TEST_F(SavesOnAFullDisk, TheReserveIsGivenUpForTheFirstAndTakenBackWithRoomToSpare) {
  EXPECT_FALSE(DiskReserve::IsDiskFull());
  progress.Update(Progress{6, Mood::Calm, std::string(1'000'000, 'x')});
  EXPECT_EQ(LevelOnTheDisk(), 6);
  EXPECT_TRUE(DiskReserve::IsDiskFull());
  DiskReserve::TryToTakeBack();
  EXPECT_TRUE(DiskReserve::IsDiskFull());

  disk->MakeRoom();
  DiskReserve::TryToTakeBack();
  EXPECT_FALSE(DiskReserve::IsDiskFull());
  disk->Fill();
  EXPECT_TRUE(DiskReserve::MakeRoom());
}

TEST_F(SavesOnAFullDisk, WithoutTheReserveAStepWaitsWhole) {
  DiskReserve::MakeRoom();
  disk->Fill();
  const fs::path other = path.parent_path() / "Other.json";
  SaveTogether([&] {
    SaveSteps::Save(other, "{}");
    progress.Update(Progress{6});
  });
  EXPECT_EQ(LevelOnTheDisk(), 5);
  EXPECT_FALSE(fs::exists(other));
  disk->MakeRoom();
  SaveSteps::TryAgain();
  EXPECT_EQ(LevelOnTheDisk(), 6);
  EXPECT_TRUE(fs::exists(other));
}

class LongSaving : public Saves {
 protected:
  static Progress Numbered(int64_t number) {
    return {number, Mood::Calm, std::string(number * 7919 % 50'000, static_cast<char>('a' + number % 26))};
  }

  [[noreturn]] void SaveForEver(std::atomic<int64_t>& lastSaved) {
    while (true) {
      progress.Update(Numbered(lastSaved + 1));
      ++lastSaved;
    }
  }
};

TEST_F(LongSaving, AFileIsWholeWheneverTheProcessIsKilled) {
  void* shared = mmap(nullptr, sizeof(int64_t), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  auto& lastSaved = *new (shared) std::atomic<int64_t>(0);
  progress.Update(Numbered(0));
  int killedWhileWriting = 0;
  for (int round = 0; round < 1000; ++round) {
    const int64_t before = lastSaved;
    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0) SaveForEver(lastSaved);
    while (lastSaved == before) usleep(50);
    usleep(base::SharedRandom().Next(3000));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);

    killedWhileWriting += fs::exists(path.string() + ".tmp");
    const auto read = file->Get<Progress>();
    ASSERT_NE(read, nullptr);
    ASSERT_THAT(read->level - lastSaved, testing::AnyOf(0, 1));
    ASSERT_EQ(read->diary, Numbered(read->level).diary);
  }
  std::printf("%d of 1000 kills came in the middle of a write\n", killedWhileWriting);
  EXPECT_GT(killedWhileWriting, 0);
  munmap(shared, sizeof(int64_t));
}

TEST_F(Saves, PersistenceMovesOnlyWhereAllowedAndLogsAKindOfErrorOnce) {
  const fs::path a = folder.Path() / "a";
  const fs::path b = folder.Path() / "b";
  EXPECT_EQ(Persistence::ReadAllText(a), std::nullopt);
  Persistence::WriteAllText(a, "A");
  Persistence::WriteAllText(b, "B");
  Persistence::Move(a, b, false);
  EXPECT_EQ(Persistence::ReadAllText(b), "B");
  Persistence::Move(a, b, true);
  Persistence::Move(a, b, true);
  EXPECT_EQ(Persistence::ReadAllText(b), "A");

  // In a process of its own, since each logs it but once.
  const auto failTwice = [&] {
    Persistence::WriteAllText(b / "below/a/file", "1");
    Persistence::WriteAllText(b / "below/a/file", "2");
    _exit(testing::Value(context.log.Errors(), ElementsAre(StartsWith("[Persistence] "))) ? 0 : 1);
  };
  EXPECT_EXIT(failTwice(), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace framework
