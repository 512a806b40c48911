#pragma once
// Assets by path, through the context's provider:
//
//   const auto row = LoadResource<RowView>("shop_row");
//   InstantiateChild(Owner(), row.LoadedAsset());

#include <string>
#include <string_view>

#include "engine/assets/asset_type.h"
#include "engine/templates/template.h"
#include "framework/asset_path.h"
#include "framework/async/async.h"
#include "framework/context/global_context.h"

namespace engine_support {

// A loaded asset of any type. Copies share the load, which is released by Dispose or with the last of them.
class AnyReleasableAsset {
 public:
  // Stands for a load that failed.
  AnyReleasableAsset() = default;
  AnyReleasableAsset(std::string assetKey, engine::Ref<engine::Object> asset, base::Subscription release = {})
      : assetKey(std::move(assetKey)),
        asset(std::move(asset)),
        release(std::make_shared<base::Subscription>(std::move(release))) {}

  explicit operator bool() const { return release != nullptr; }
  const std::string& AssetKey() const { return assetKey; }
  const engine::Ref<engine::Object>& Untyped() const { return asset; }
  void Dispose() const {
    if (release) release->Dispose();
  }
  // For an owner whose end shall release it: Own(sprite), or disposables += sprite.
  operator base::Subscription() const {
    return base::Subscription([self = *this] { self.Dispose(); });
  }

 private:
  std::string assetKey;
  engine::Ref<engine::Object> asset;
  std::shared_ptr<base::Subscription> release;
};

template <class T>
class IReleasableAsset : public AnyReleasableAsset {
 public:
  IReleasableAsset() = default;
  explicit IReleasableAsset(AnyReleasableAsset untyped) : AnyReleasableAsset(std::move(untyped)) {}

  // For a component or a scene object it is the template's prototype, to be instantiated.
  engine::Ref<T> LoadedAsset() const { return Untyped().template As<T>(); }
};

class IResourceProvider : public virtual base::Object {
 public:
  template <class T>
  IReleasableAsset<T> Load(const framework::AssetPath& path) {
    return IReleasableAsset<T>(LoadAs(path.Path(), engine::AssetType::Of<T>()));
  }
  template <class T>
  framework::IAsync<IReleasableAsset<T>> LoadAsync(const framework::AssetPath& path) {
    return LoadAsyncAs(path.Path(), engine::AssetType::Of<T>()).ThenReturn([](const AnyReleasableAsset& loaded) {
      return IReleasableAsset<T>(loaded);
    });
  }

  virtual AnyReleasableAsset LoadAs(const std::string& path, engine::AssetType type) = 0;
  virtual framework::IAsync<AnyReleasableAsset> LoadAsyncAs(const std::string& path, engine::AssetType type) = 0;
};

template <class T>
IReleasableAsset<T> LoadResource(const framework::AssetPath& path) {
  return framework::GlobalContext::GetService<IResourceProvider>().Load<T>(path);
}

template <class T>
framework::IAsync<IReleasableAsset<T>> LoadResourceAsync(const framework::AssetPath& path) {
  return framework::GlobalContext::GetService<IResourceProvider>().LoadAsync<T>(path);
}

// Takes a scene object or a component. The whole copy gets its parent's layer.
template <class T>
engine::Ref<T> InstantiateChild(engine::SceneObject& parent, const engine::Ref<T>& original) {
  const engine::Ref<T> copy = engine::Instantiate(original, &parent);
  if constexpr (std::is_same_v<T, engine::SceneObject>) {
    copy->SetLayer(parent.GetLayer(), true);
  } else {
    copy.template As<engine::Component>()->Owner().SetLayer(parent.GetLayer(), true);
  }
  return copy;
}

std::string GetFileNameWithExtension(const framework::AssetPath& path);
std::string GetFileNameWithoutExtension(const framework::AssetPath& path);

}  // namespace engine_support
