/*
 * Mounts a tmpfs of limited size over a folder, so that tests can meet a full or read-only disk.
 * The constructor mounts and the destructor detaches; between them, Fill and MakeRoom write and
 * delete one filler file inside the mount.
 */
#include "framework/testing/small_disk.h"

#include <fcntl.h>
#include <fmt/core.h>
#include <sys/mount.h>
#include <unistd.h>

#include <array>

#include "base/errors.h"
#include "framework/testing/assertions.h"

namespace framework {
namespace {

std::filesystem::path FillerIn(const std::filesystem::path& folder) {
  return folder / "holiday-videos";
}

}  // namespace

const char* SmallDisk::Obstacle() {
  // Tried once per process, on a throwaway folder; later calls reuse the answer.
  static const bool isPossible = [] {
    const TemporaryFolder folder;
    if (mount("tmpfs", folder.Path().c_str(), "tmpfs", 0, "size=1m") != 0) return false;
    umount2(folder.Path().c_str(), MNT_DETACH);
    return true;
  }();
  return isPossible ? "" : "Only root may mount a disk here.";
}

SmallDisk::SmallDisk(std::filesystem::path path, int megabytes) : folder(std::move(path)) {
  std::filesystem::create_directories(folder);
  const std::string size = fmt::format("size={}m,mode=700", megabytes);
  if (mount("tmpfs", folder.c_str(), "tmpfs", 0, size.c_str()) != 0) throw base::IoError(Obstacle());
}

SmallDisk::~SmallDisk() {
  // MNT_DETACH lets the folder go even while a file in it is still open; a plain unmount would
  // fail as busy.
  umount2(folder.c_str(), MNT_DETACH);
}

void SmallDisk::Fill() {
  static constexpr std::array<char, 4096> page{};
  // Appending makes a second Fill lengthen the filler instead of overwriting its first pages.
  const int filler = open(FillerIn(folder).c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
  while (write(filler, page.data(), page.size()) > 0) continue;
  close(filler);
}

void SmallDisk::MakeRoom() {
  std::filesystem::remove(FillerIn(folder));
}

void SmallDisk::Protect(bool isReadOnly) {
  mount(nullptr, folder.c_str(), nullptr, MS_REMOUNT | (isReadOnly ? MS_RDONLY : 0), nullptr);
}

}  // namespace framework
