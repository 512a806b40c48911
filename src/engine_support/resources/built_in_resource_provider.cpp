/*
 * Loads built-in assets by resource name. LoadAs gets the name from the path through a cache and
 * throws if nothing was loaded; LoadAsyncAs does the same work at once and wraps its outcome.
 */
#include "engine_support/resources/built_in_resource_provider.h"

#include "base/text.h"
#include "engine/assets/assets.h"

namespace engine_support {
namespace {

std::string_view WithoutExtension(std::string_view path) {
  // Looking for the slash too keeps a dot in a folder's name from passing as an extension:
  // "v1.2/Shop" stays whole. So does a name that ends in a dot.
  const size_t last = path.find_last_of("./");
  const bool hasExtension = last != std::string_view::npos && path[last] == '.' && last + 1 < path.size();
  return hasExtension ? path.substr(0, last) : path;
}

std::string RelativeTo(const std::string& path, std::string_view basePath) {
  const size_t start = path.find(basePath);
  // A path without the base, such as "Popups/Shop", is taken as relative already.
  return start == std::string::npos ? path : path.substr(start + basePath.size());
}

}  // namespace

std::string BelgorResourcesResourceProvider::SanitizePath(const std::string& path) {
  // Backslashes are replaced before the search, which knows only forward slashes.
  return RelativeTo(base::ReplaceAll(WithoutExtension(path), "\\", "/"), "/Resources/");
}

AnyReleasableAsset BelgorResourcesResourceProvider::LoadAs(const std::string& path, engine::AssetType type) {
  const std::string name = sanitizedPathsCache.Get(path);
  const engine::AssetHandle load = engine::Assets::Load(name, type);
  if (const auto asset = load.Untyped()) return {path, asset};
  throw base::Error(fmt::format(R"(Asset not found at: "{}" (originalPath = "{}"))", name, path),
                    std::make_exception_ptr(base::InvalidDataError(load.Error())));
}

framework::IAsync<AnyReleasableAsset> BelgorResourcesResourceProvider::LoadAsyncAs(const std::string& path,
                                                                                   engine::AssetType type) {
  using Result = framework::Async<AnyReleasableAsset>;
  try {
    return Result::Finished(LoadAs(path, type));
  } catch (...) {
    // The caller gets the exception through the result, not from the call.
    return Result::Failed(std::current_exception());
  }
}

}  // namespace engine_support
