#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace stand_ins {

// Without a byte-order mark; absent when it cannot be read.
std::optional<std::string> ReadTextFile(const std::filesystem::path& file);

// The texts of a folder's files with this extension, by their names without it. Look a name from a request up in
// these: it must never become part of a path.
using Texts = std::map<std::string, std::string>;
Texts TextsIn(const std::filesystem::path& folder, std::string_view extension);

// What the server serves from. It reads anew at every call, and a file of its own replaces the shipped one of its name.
struct ServerFiles {
  // Read("activities.json")
  std::optional<std::string> Read(const std::filesystem::path& file) const;
  // JsonIn("rules")
  Texts JsonIn(const std::filesystem::path& folder) const;

  std::filesystem::path shipped;  // assets/server/
  std::filesystem::path own;      // server/ beside its database
};

}  // namespace stand_ins
