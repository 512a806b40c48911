#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/signal.h"
#include "engine/assets/assets.h"

namespace engine {

// The files of one folder of assets, listed once. Only what is listed can be found, so no path leads out of it.
class Catalogue {
 public:
  using Filter = std::function<bool(std::string_view extension)>;

  explicit Catalogue(std::filesystem::path folder);

  const std::filesystem::path& Folder() const { return root; }
  // The files that the path may mean and that lie least deep: more than one means that it is ambiguous.
  std::vector<AssetFile> Find(std::string_view path, const Filter& accepts) const;
  std::vector<AssetFile> List(std::string_view label, const Filter& accepts) const;

 private:
  struct Entry {
    AssetFile file;
    std::string extension;
    // Folded, with a slash in front: "/pictures/coin.svg".
    std::string key;
    long depth = 0;
  };

  std::filesystem::path root;
  // By the folded name of the file, with and without its extension.
  std::multimap<std::string, size_t> byName;
  std::vector<Entry> entries;
};

// Told of every file that is found and cannot be read, whoever asked for it.
base::Signal<const AssetFile&, const std::exception_ptr&>& BrokenAssetFile();

}  // namespace engine
