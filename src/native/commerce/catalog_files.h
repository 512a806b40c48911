#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace native {

// In a joined catalog, this word and a name stand before the lines of each file.
inline constexpr std::string_view catalogFileMark = "file";

// The files of a catalog's folder. The server offers them, and the game bundles them for a first start offline.
struct CatalogFiles {
  // An IoError if one of them cannot be read.
  static CatalogFiles Read(const std::filesystem::path& folder);

  // All as one text.
  std::string Joined() const;

  std::string head;                           // bundle_catalog.txt
  std::string items;                          // items.txt
  std::map<std::string, std::string> groups;  // groups/NAME.txt, by NAME
};

}  // namespace native
