#include "engine/platform/folder_lock.h"

#include <gmock/gmock.h>

#include <csignal>

#include "engine/platform/files.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

using FolderLockTest = EngineTest;

TEST_F(FolderLockTest, RefusesASecondHolderUntilTheFirstHasEndedOrIsKilled) {
  const Files::Path folder = Files::Data();
  Files::Replace(folder / "second_player/save", "");
  {
    const FolderLock first(folder);
    EXPECT_FALSE(first.IsRefused());
    EXPECT_TRUE(FolderLock(folder).IsRefused());
    EXPECT_TRUE(FolderLock(folder).IsRefused()) << "One who was refused has freed it.";
    EXPECT_FALSE(FolderLock(folder / "second_player").IsRefused());
  }
  const auto holdAndDie = [&folder] {
    const FolderLock held(folder);
    if (!held.IsRefused()) std::raise(SIGKILL);
  };
  EXPECT_EXIT(holdAndDie(), testing::KilledBySignal(SIGKILL), "");
  EXPECT_FALSE(FolderLock(folder).IsRefused());
  EXPECT_THAT(Files::List(folder), testing::IsEmpty());
}

}  // namespace
}  // namespace engine
