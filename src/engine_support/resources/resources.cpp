/*
 * Cuts names out of paths: for shop/row.a.png the first function gives row.a.png and the second
 * row.a.
 */
#include "engine_support/resources/resources.h"

#include <filesystem>

namespace engine_support {

std::string GetFileNameWithExtension(const framework::AssetPath& path) {
  return std::filesystem::path(path.Path()).filename();
}

std::string GetFileNameWithoutExtension(const framework::AssetPath& path) {
  return std::filesystem::path(path.Path()).stem();
}

}  // namespace engine_support
