#pragma once

#include <exception>

#include "engine/assets/assets.h"
#include "engine_support/resources/resources.h"

namespace engine_support {

// What the provider needs of the service for downloadable assets.
class IAddressableAssets : public virtual base::Object {
 public:
  virtual bool IsValidAsset(const std::string& key, engine::AssetType type) const = 0;
  virtual engine::AssetHandle LoadAssetAsync(const std::string& key, engine::AssetType type) = 0;
  virtual void ReleaseHandle(engine::AssetHandle& handle) = 0;
};

class IAssetLoadTracking : public virtual base::Object {
 public:
  virtual void TrackLoadAssetFailed(const std::exception_ptr& error, const std::string& key,
                                    const std::string& typeName) = 0;
  virtual void TrackBelgorResourcesLoadFailed(const std::exception_ptr& error, const std::string& path,
                                              const std::string& typeName) = 0;
};

// The game's provider: downloadable assets first, built-in ones otherwise. A downloadable asset that fails to load
// gives an absent handle, and a template without the wanted component a handle without an asset.
class OstrelResourcesResourceProvider final : public IResourceProvider {
 public:
  OstrelResourcesResourceProvider(framework::MaybeOwned<IAddressableAssets> addressableService,
                                  framework::MaybeOwned<IAssetLoadTracking> trackingManager,
                                  framework::MaybeOwned<IResourceProvider> builtIn)
      : addressableService(std::move(addressableService)),
        trackingManager(std::move(trackingManager)),
        builtIn(std::move(builtIn)) {}

  bool IsValidAddressableAsset(const std::string& path, engine::AssetType type) const;

  AnyReleasableAsset LoadAs(const std::string& path, engine::AssetType type) override;
  framework::IAsync<AnyReleasableAsset> LoadAsyncAs(const std::string& path, engine::AssetType type) override;

 private:
  AnyReleasableAsset Wrap(engine::AssetHandle load, const std::string& path, engine::AssetType type) const;
  engine::Ref<engine::Object> Take(const engine::Ref<engine::Object>& loaded, const std::string& path,
                                   engine::AssetType type) const;
  template <class Loading>
  auto Reporting(const std::string& path, engine::AssetType type, Loading load);

  framework::MaybeOwned<IAddressableAssets> addressableService;
  framework::MaybeOwned<IAssetLoadTracking> trackingManager;
  framework::MaybeOwned<IResourceProvider> builtIn;
  // Assets and loads may outlast the context, and with it the services.
  std::shared_ptr<const OstrelResourcesResourceProvider*> life =
      std::make_shared<const OstrelResourcesResourceProvider*>(this);
};

}  // namespace engine_support
