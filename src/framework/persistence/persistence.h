#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace framework {

// Files under the application's data folder; an absolute path is used as it is.
// Nothing here throws: the first error of each kind is logged, later ones are only counted.
struct Persistence {
  using Path = std::filesystem::path;

  static Path Root();
  // An empty path means the default again.
  static void SetRoot(Path root);
  // Says where the root is until one is set. A program with the engine has its data folder there.
  static void SetDefaultRoot(Path (*defaultRoot)());

  static bool FileExists(const Path& path);
  static bool DirectoryExists(const Path& path);
  // Absent when the file is missing or cannot be read.
  static std::optional<std::string> ReadAllText(const Path& path);
  // Makes the folder, and replaces the file in one step.
  static void WriteAllText(const Path& path, std::string_view contents);
  // A target that exists is replaced in one step, or else both files stay.
  static void Move(const Path& source, const Path& target, bool overrideTarget);
  static void FileDelete(const Path& path);
  // With all that is in it.
  static void DirectoryDelete(const Path& path);
};

// The text without its byte-order mark; absent when there is no such file. Throws when it cannot be read.
std::optional<std::string> ReadTextFile(const std::filesystem::path& path);
// Writes "PATH.tmp" and renames it, so that the file is either the old one or the new one. Makes the folder. A full
// disk fails it only when the reserve is used up too. Throws on failure.
void ReplaceFile(const std::filesystem::path& path, std::string_view content);

}  // namespace framework
