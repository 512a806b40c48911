#pragma once

#include <filesystem>

namespace engine {

// Keeps a folder for one process, until this object or the process ends, however it does. It writes nothing.
class FolderLock {
 public:
  explicit FolderLock(const std::filesystem::path& folder);
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;
  ~FolderLock();

  // Somebody else has it. A file system that knows no locks refuses nobody.
  bool IsRefused() const { return isRefused; }

 private:
  int descriptor;
  bool isRefused;
};

}  // namespace engine
