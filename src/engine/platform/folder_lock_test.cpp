#include "engine/platform/folder_lock.h"

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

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
  const pid_t holder = fork();
  if (holder == 0) {
    const FolderLock held(folder);
    std::raise(SIGSTOP);
    _exit(0);
  }
  ASSERT_GT(holder, 0);
  waitpid(holder, nullptr, WUNTRACED);
  EXPECT_TRUE(FolderLock(folder).IsRefused());
  kill(holder, SIGKILL);
  waitpid(holder, nullptr, 0);
  EXPECT_FALSE(FolderLock(folder).IsRefused());
  EXPECT_THAT(Files::List(folder), testing::IsEmpty());
}

}  // namespace
}  // namespace engine
