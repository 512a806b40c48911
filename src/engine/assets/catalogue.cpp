/*
 * Lists a folder once and answers lookups from that list. Names and requests are folded alike, the
 * last step of a path picks candidates from the index, and the whole folded path then decides.
 */
#include "engine/assets/catalogue.h"

#include <algorithm>
#include <cctype>

#include "engine/platform/files.h"

namespace engine {
namespace {

// "icons/Play_Popup" becomes "/icons/playpopup"; the slash in front makes later tail matches begin
// at a whole step.
std::string Fold(std::string_view path) {
  std::string folded = "/";
  for (const unsigned char letter : path) {
    if (letter != '_') folded += static_cast<char>(std::tolower(letter));
  }
  return folded;
}

std::string LastStep(const std::string& key) {
  return key.substr(key.rfind('/'));
}

std::string_view WithoutAddress(std::string_view path) {
  if (!path.starts_with("Assets/")) return path;
  path.remove_prefix(path.rfind('/') + 1);
  return path.substr(0, path.rfind('.'));
}

}  // namespace

Catalogue::Catalogue(std::filesystem::path folder) : root(std::move(folder)) {
  for (const Files::Path& path : Files::List(root, true)) {
    // A link could lead out of the folder.
    if (std::filesystem::is_symlink(path)) continue;
    const std::string name = path.lexically_relative(root).generic_string();
    byName.emplace(Fold(path.filename().string()), entries.size());
    if (path.has_extension()) byName.emplace(Fold(path.stem().string()), entries.size());
    entries.push_back({{name, path}, path.extension().string(), Fold(name), std::ranges::count(name, '/')});
  }
}

std::vector<AssetFile> Catalogue::Find(std::string_view path, const Filter& accepts) const {
  const std::string key = Fold(WithoutAddress(path));
  std::vector<AssetFile> found;
  long least = 0;
  for (auto [each, end] = byName.equal_range(LastStep(key)); each != end; ++each) {
    const Entry& entry = entries[each->second];
    // "ShopList" folds to "/shoplist", which fits "/notes/shoplist.txt" once the entry's extension
    // is added.
    const bool fits = entry.key.ends_with(key) || entry.key.ends_with(key + entry.extension);
    if (!fits || !accepts(entry.extension) || (!found.empty() && entry.depth > least)) continue;
    // A shallower file drops all found so far; one of equal depth joins them and makes the path
    // ambiguous.
    if (entry.depth < least) found.clear();
    least = entry.depth;
    found.push_back(entry.file);
  }
  return found;
}

std::vector<AssetFile> Catalogue::List(std::string_view label, const Filter& accepts) const {
  // Slashes on both sides match whole folders at any depth: "notes" takes "/a/notes/x.txt" but not
  // "/keynotes/x.txt".
  const std::string folder = label.empty() ? "/" : Fold(label) + "/";
  std::vector<AssetFile> found;
  for (const Entry& entry : entries) {
    if (entry.key.find(folder) != std::string::npos && accepts(entry.extension)) found.push_back(entry.file);
  }
  return found;
}

}  // namespace engine
