#pragma once

#include "engine_support/resources/resources.h"
#include "framework/collections/cache.h"

namespace engine_support {

// Loads what ships with the game. A missing asset is an error; an asynchronous load has ended when the call returns.
class BelgorResourcesResourceProvider final : public IResourceProvider {
 public:
  // "Assets/Game/Resources/Popups/Shop.asset" names the resource "Popups/Shop".
  static std::string SanitizePath(const std::string& path);

  AnyReleasableAsset LoadAs(const std::string& path, engine::AssetType type) override;
  framework::IAsync<AnyReleasableAsset> LoadAsyncAs(const std::string& path, engine::AssetType type) override;

 private:
  framework::LRUCache<std::string, std::string> sanitizedPathsCache{512, SanitizePath};
};

}  // namespace engine_support
