#include "engine/platform/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace engine {

// A browser that the game has started must not inherit the lock.
FolderLock::FolderLock(const std::filesystem::path& folder)
    : descriptor(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
      isRefused(flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}

FolderLock::~FolderLock() {
  if (descriptor >= 0) close(descriptor);
}

}  // namespace engine
