/*
 * Picks the source of each asset: the addressable service if it knows the path, the built-in
 * provider otherwise. LoadAs waits for the service's load, while LoadAsyncAs finishes its result
 * in a callback; both end in Wrap, which joins the asset found by Take with the release of its
 * handle.
 */
#include "engine_support/resources/ostrel_resource_provider.h"

namespace engine_support {
namespace {

using engine::AssetType;

// A component is stored as the template that it stands on.
AssetType StoredAs(AssetType type) {
  // Asking for a component therefore loads a SceneObject, in which Take then looks for the
  // component.
  return type.home == AssetType::InScene ? AssetType::Of<engine::SceneObject>() : type;
}

}  // namespace

template <class Loading>
auto OstrelResourcesResourceProvider::Reporting(const std::string& path, AssetType type, Loading load) {
  try {
    return load();
  } catch (...) {
    // The exception is recorded and thrown on, so the caller still has to handle it.
    trackingManager->TrackBelgorResourcesLoadFailed(std::current_exception(), path, base::NameOf(type.key));
    throw;
  }
}

bool OstrelResourcesResourceProvider::IsValidAddressableAsset(const std::string& path, AssetType type) const {
  // Uses the same stored type as the loads below, so the check and the load ask for the same
  // thing.
  return addressableService->IsValidAsset(path, StoredAs(type));
}

AnyReleasableAsset OstrelResourcesResourceProvider::LoadAs(const std::string& path, AssetType type) {
  if (!IsValidAddressableAsset(path, type)) return Reporting(path, type, [&] { return builtIn->LoadAs(path, type); });
  const engine::AssetHandle load = addressableService->LoadAssetAsync(path, StoredAs(type));
  // Ends the load before its outcome is read in the next line.
  load.Finish();
  return load.HasFailed() ? AnyReleasableAsset() : Wrap(load, path, type);
}

framework::IAsync<AnyReleasableAsset> OstrelResourcesResourceProvider::LoadAsyncAs(const std::string& path,
                                                                                   AssetType type) {
  if (!IsValidAddressableAsset(path, type))
    return Reporting(path, type, [&] { return builtIn->LoadAsyncAs(path, type); });
  const framework::Async<AnyReleasableAsset> result;
  const engine::AssetHandle load = addressableService->LoadAssetAsync(path, StoredAs(type));
  // The callback holds life weakly: a shared copy would keep the pointer in it around after the
  // provider is gone, and expired would no longer tell.
  load.OnDone([provider = std::weak_ptr(life), result, load, path, type] {
    if (provider.expired()) return result.Fail();
    if (load.HasFailed()) return result.Fail(std::make_exception_ptr(base::InvalidDataError(load.Error())));
    result.Finish((*provider.lock())->Wrap(load, path, type));
  });
  return result;
}

AnyReleasableAsset OstrelResourcesResourceProvider::Wrap(engine::AssetHandle load, const std::string& path,
                                                         AssetType type) const {
  // When the provider is gone, the release does nothing, as the service may be gone too. The
  // lambda is mutable because ReleaseHandle takes the handle by a non-const reference.
  base::Subscription release([provider = std::weak_ptr(life), load]() mutable {
    if (const auto alive = provider.lock()) (*alive)->addressableService->ReleaseHandle(load);
  });
  // The release is attached even if Take finds nothing, so the loaded template is still given
  // back.
  return {path, Take(load.Untyped(), path, type), std::move(release)};
}

engine::Ref<engine::Object> OstrelResourcesResourceProvider::Take(const engine::Ref<engine::Object>& loaded,
                                                                  const std::string& path, AssetType type) const {
  if (type.matches(*loaded)) return loaded;
  // What doesn't match by itself is a template loaded on behalf of a component; the first
  // component that matches wins.
  for (const auto& component : loaded.As<engine::SceneObject>()->Components()) {
    if (type.matches(*component)) return component;
  }
  const std::string& name = base::NameOf(type.key);
  const base::InvalidOperationError error("Component " + name + " not found on templet");
  // The error is only tracked, not thrown; the caller sees an empty reference.
  trackingManager->TrackLoadAssetFailed(std::make_exception_ptr(error), path, name);
  return {};
}

}  // namespace engine_support
