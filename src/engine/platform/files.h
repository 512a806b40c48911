#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Whole files. What fails throws an `IoError` that names the file.
struct Files {
  using Path = std::filesystem::path;

  // Where the player's data is kept: "ostrel" in the user's data folder, or the folder inside it that follows
  // `-customDataFolder` on the command line; a name that leads out is an argument error. When this returns it exists,
  // for its owner alone.
  static Path Data();
  // The same, without making it.
  static Path DataPath();
  // The empty path goes back to the rule above.
  static void SetData(Path folder);
  // "assets" beside the program.
  static Path Shipped();
  // For a test, while no game runs. The empty path goes back to the rule above.
  static void SetShipped(Path folder);
  static Path ProgramFolder();

  static bool Exists(const Path& path);
  // The bytes as they are; absent when there is no such file.
  static std::optional<std::string> Read(const Path& file);
  // A crash at any moment leaves either the old file or the new one. Makes the folders on the way.
  static void Replace(const Path& file, std::string_view content);
  static void Append(const Path& file, std::string_view content);
  // Replaces a file that is there.
  static void Copy(const Path& from, const Path& to);
  static void Move(const Path& from, const Path& to);
  // A file or a whole folder; what is not there is no error.
  static void Delete(const Path& path);
  // Files only, sorted; none when there is no such folder.
  static std::vector<Path> List(const Path& folder, bool withSubfolders = false);
};

}  // namespace engine
