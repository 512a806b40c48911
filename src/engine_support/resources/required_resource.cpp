/*
 * Loads an asset through the registered provider, or through a temporary built-in one when none is
 * registered, and throws if nothing came back.
 */
#include "engine_support/resources/required_resource.h"

#include "base/errors.h"
#include "engine_support/resources/built_in_resource_provider.h"

namespace engine_support {

AnyReleasableAsset RequireResource(std::string_view path, engine::AssetType type) {
  const std::string key(path);
  auto* provider = framework::GlobalContext::TryGetService<IResourceProvider>();
  const AnyReleasableAsset loaded =
      provider ? provider->LoadAs(key, type) : BelgorResourcesResourceProvider().LoadAs(key, type);
  // A failed load is a default handle with a null asset, so this one test covers it too.
  if (!loaded.Untyped()) throw base::InvalidDataError("There is no " + base::NameOf(type.key) + " at '" + key + "'.");
  return loaded;
}

}  // namespace engine_support
