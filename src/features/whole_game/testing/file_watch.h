#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <vector>

namespace whole_game {

// Tells which files any process opens.
class FileWatch {
 public:
  explicit FileWatch(const std::vector<std::filesystem::path>& files);
  FileWatch(const FileWatch&) = delete;
  ~FileWatch();

  // Since the last call.
  std::set<std::filesystem::path> TakeOpened();

 private:
  int descriptor;
  std::map<int, std::filesystem::path> watched;
};

}  // namespace whole_game
