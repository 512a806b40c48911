#pragma once

#include <map>
#include <string>

#include "engine_support/resources/resources.h"
#include "framework/context/game_service.h"
#include "framework/maybe_owned.h"

namespace content {

// Lets the settings change what is loaded: skins and FailSafeSettings redirect a path, and the latter may also lay JSON
// over a loaded asset, as {"LoadedAsset": {"member": 1}}. The settings are read once; before that loads go straight
// through.
class FailsafeOverridesResourceProviderDecorator final : public engine_support::IResourceProvider,
                                                         public framework::IGameService {
 public:
  explicit FailsafeOverridesResourceProviderDecorator(framework::MaybeOwned<IResourceProvider> resourceProvider)
      : resourceProvider(std::move(resourceProvider)) {}

  engine_support::AnyReleasableAsset LoadAs(const std::string& path, engine::AssetType type) override;
  framework::IAsync<engine_support::AnyReleasableAsset> LoadAsyncAs(const std::string& path,
                                                                    engine::AssetType type) override;

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void InitOverrides();

 private:
  std::string PathToLoad(const std::string& path) const;
  std::string GetPerAssetOverrides(const std::string& path) const;

  framework::MaybeOwned<IResourceProvider> resourceProvider;
  // By relative path, and by the path as it is asked for.
  std::map<std::string, std::string> replacements;
  std::map<std::string, std::string> overrides;
  bool isInitialized = false;
};

}  // namespace content
