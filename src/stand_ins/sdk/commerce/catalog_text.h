#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "native/commerce/catalog_products.h"

namespace stand_ins {

class World;

// A catalog as its text defines it. assets/catalog/bundle_catalog.txt explains the format.
struct CatalogDefinition {
  // A FormatError names the line.
  static CatalogDefinition Parse(std::string_view text);

  std::string version;
  std::map<std::string, std::vector<native::CatalogProduct>> groups;
  std::map<std::string, int64_t> centsBySku;
};

// The text of the catalog that the server offers: the shipped one, unless another was published.
std::optional<std::string> CatalogOnServer(World& world);
void PublishCatalog(World& world, const std::string& text);

std::optional<std::string> ReadTextFile(const std::filesystem::path& file);

}  // namespace stand_ins
