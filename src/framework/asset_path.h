#pragma once

#include <compare>
#include <string>

#include "base/describe_fwd.h"

namespace framework {

// How settings and views name an asset that is loaded later. A text may give the path alone.
struct AssetPath {
  static void Describe(base::Describing<AssetPath>& type);

  AssetPath() = default;
  AssetPath(std::string path) : path(std::move(path)) {}
  AssetPath(const char* path) : path(path) {}

  const std::string& Path() const { return path; }
  bool IsEmpty() const { return path.empty() && guid.empty(); }
  auto operator<=>(const AssetPath&) const = default;

  std::string path;
  std::string guid;
};

}  // namespace framework
