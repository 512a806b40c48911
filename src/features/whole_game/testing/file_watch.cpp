/*
 * Has the kernel's inotify report when the given files are opened, and hands over on request which
 * ones were.
 */
#include "features/whole_game/testing/file_watch.h"

#include <sys/inotify.h>
#include <unistd.h>

#include "base/errors.h"

namespace whole_game {

FileWatch::FileWatch(const std::vector<std::filesystem::path>& files) : descriptor(inotify_init1(IN_NONBLOCK)) {
  for (const std::filesystem::path& file : files) {
    const int watch = inotify_add_watch(descriptor, file.c_str(), IN_OPEN);
    if (watch < 0) throw base::IoError("Cannot watch " + file.string());
    watched[watch] = file;
  }
}

FileWatch::~FileWatch() {
  close(descriptor);
}

std::set<std::filesystem::path> FileWatch::TakeOpened() {
  std::set<std::filesystem::path> opened;
  // Files are watched, not folders, so an event carries no name and fits the fixed size. With none
  // waiting, the nonblocking read fails and ends the loop.
  for (inotify_event event{}; read(descriptor, &event, sizeof event) > 0;) {
    if (event.mask & IN_OPEN) opened.insert(watched.at(event.wd));
  }
  return opened;
}

}  // namespace whole_game
