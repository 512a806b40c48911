#pragma once

#include <filesystem>

namespace framework {

// A disk of its own for an empty folder, which a test can fill up. It needs the right to mount.
class SmallDisk {
 public:
  // Says why a test must be skipped on this machine; empty if it need not.
  static const char* Obstacle();

  SmallDisk(std::filesystem::path folder, int megabytes);
  SmallDisk(const SmallDisk&) = delete;
  ~SmallDisk();

  // To the last page. Again takes what has become free since.
  void Fill();
  void MakeRoom();
  void Protect(bool isReadOnly);

 private:
  std::filesystem::path folder;
};

}  // namespace framework
