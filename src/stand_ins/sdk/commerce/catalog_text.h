#pragma once

#include <map>
#include <string>
#include <string_view>

#include "base/time.h"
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

// Decides the conditions in brackets with which lines may begin. A line whose condition fails is left empty, and one
// whose condition cannot be read stays as it is, for `Parse` to name.
std::string DecideConditions(std::string_view text, base::DateTime now, int32_t level);

// The text that the server offers the player just now: from its files, unless another was published.
std::string CatalogOnServer(World& world);
void PublishCatalog(World& world, const std::string& text);

}  // namespace stand_ins
