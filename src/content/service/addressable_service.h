#pragma once

#include <functional>
#include <optional>
#include <set>

#include "content/store/content_store.h"
#include "contracts/services.h"
#include "engine_support/resources/ostrel_resource_provider.h"
#include "framework/cache/cache_entry.h"
#include "framework/context/game_service.h"
#include "scenes/downloadable_scenes.h"

namespace content {

class IAddressableTrackingManager;

// The door to downloadable content. Every failure in here has been tracked by the time that its caller hears of it.
class IAddressableService : public engine_support::IAddressableAssets,
                            public scenes::IDownloadableScenes,
                            public virtual framework::IGameService {
 public:
  // Once in a process. Whatever goes wrong, the shipped content serves.
  virtual void InitializeAddressable() = 0;
  // Whether both the check and the update worked. Each is tried that often, with pauses of 0.5, 1 and then 2 seconds.
  virtual base::Task<bool> CheckForCatalogUpdates(int32_t maxAttempts, base::CancelToken token) = 0;
  // The bytes that are still missing; absent when that cannot be told.
  virtual std::optional<int64_t> GetDownloadSize(const std::string& label) = 0;
  virtual Download DownloadDependenciesAsync(const std::string& label) = 0;
  // All assets of that type that a catalog lists under the label, or that lie in a folder of its name.
  virtual std::vector<engine::AssetHandle> LoadAssetsAsync(const std::string& label, engine::AssetType type) = 0;
};

class AddressableService final : public IAddressableService {
 public:
  explicit AddressableService(IAddressableTrackingManager& tracking);
  ~AddressableService() override { life.Cancel(); }

  void InitializeAddressable() override;
  base::Task<bool> CheckForCatalogUpdates(int32_t maxAttempts, base::CancelToken token) override;
  std::optional<int64_t> GetDownloadSize(const std::string& label) override;
  Download DownloadDependenciesAsync(const std::string& label) override;

  // True only for what has been downloaded: shipped assets are the built-in provider's.
  bool IsValidAsset(const std::string& key, engine::AssetType type) const override;
  engine::AssetHandle LoadAssetAsync(const std::string& key, engine::AssetType type) override;
  std::vector<engine::AssetHandle> LoadAssetsAsync(const std::string& label, engine::AssetType type) override;
  engine::Ref<engine::SceneLoad> LoadSceneAsync(const std::string& key, bool activateOnLoad) override;
  void ReleaseHandle(engine::AssetHandle& handle) override;

  bool IsInitialized() const override;
  base::Routine Initialize() override { return {}; }

 private:
  base::Task<bool> UpdateCatalog(std::optional<ContentCatalog> newer, int32_t maxAttempts, base::CancelToken token);
  void OnBrokenFile(const engine::AssetFile& file, const std::exception_ptr& error);

  IAddressableTrackingManager& tracking;
  // The loads under way, which report their own failures.
  std::multiset<std::string> trackedKeys;
  base::Subscription brokenFiles;
  base::CancelSource life;
};

// Lets the cache's journal delete the bundles of activities.
class BundleCache final : public framework::IBundleCache {
 public:
  // A bundle goes by its expiry alone.
  void MarkAsUsed(const std::string&, const std::string&) override {}
  bool ClearAllCachedVersions(const std::string& name) override { return ContentStore::Instance().DeleteBundle(name); }
};

}  // namespace content

SERVICE_GETTER(Addressables, content::IAddressableService)
