#include "framework/persistence/disk_reserve.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>

namespace framework {
namespace {

namespace fs = std::filesystem;

constexpr off_t reserved = 2 << 20;
// A save needs room for its new file before the old one goes. With less than this the disk would be full again at once.
constexpr off_t elbowRoom = 1 << 20;

// Without a file nothing is held.
struct Reserve {
  fs::path file;
  bool isDiskFull = false;
};

Reserve reserve;

// Leaves no file if it fails.
std::error_code Allocate(const fs::path& file, off_t size) {
  const int descriptor = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (descriptor < 0) return {errno, std::generic_category()};
  const int error = posix_fallocate(descriptor, 0, size);
  close(descriptor);
  if (error != 0) unlink(file.c_str());
  return {error, std::generic_category()};
}

std::error_code TryToWrite() {
  const fs::path attempt = reserve.file.string() + ".tmp";
  const std::error_code error = Allocate(attempt, elbowRoom);
  unlink(attempt.c_str());
  return error;
}

}  // namespace

std::error_code DiskReserve::KeepIn(const fs::path& folder) {
  reserve = {folder / "disk.reserve"};
  if (const std::error_code refusal = TryToWrite()) return refusal;
  std::error_code ignored;
  if (fs::file_size(reserve.file, ignored) != reserved) TryToTakeBack();
  return {reserve.isDiskFull ? ENOSPC : 0, std::generic_category()};
}

bool DiskReserve::IsLackOfRoom(std::error_code error) {
  return error == std::errc::no_space_on_device || error.value() == EDQUOT;
}

void DiskReserve::Leave() {
  reserve = {};
}

bool DiskReserve::MakeRoom() {
  if (reserve.file.empty() || reserve.isDiskFull || !IsLackOfRoom(TryToWrite())) return false;
  reserve.isDiskFull = true;
  return unlink(reserve.file.c_str()) == 0;
}

bool DiskReserve::IsDiskFull() {
  return reserve.isDiskFull;
}

void DiskReserve::TryToTakeBack() {
  const std::error_code refusal = Allocate(reserve.file, reserved + elbowRoom);
  std::error_code ignored;
  if (!refusal) fs::resize_file(reserve.file, reserved, ignored);
  reserve.isDiskFull = IsLackOfRoom(refusal);
}

}  // namespace framework
