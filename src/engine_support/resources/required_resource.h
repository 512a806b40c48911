#pragma once

#include <string_view>

#include "engine_support/resources/resources.h"

namespace engine_support {

AnyReleasableAsset RequireResource(std::string_view path, engine::AssetType type);

// For an asset that must be there: every kind of failure is thrown. It goes through the context's provider, so that
// skins and fail-safe settings can replace it; until there is one, it comes from what ships with the game.
template <class T>
IReleasableAsset<T> RequireResource(std::string_view path) {
  return IReleasableAsset<T>(RequireResource(path, engine::AssetType::Of<T>()));
}

// The same for a picture or a template that its user simply refers to, with no handle to keep.
template <class T>
engine::Ref<T> Resource(std::string_view path) {
  return RequireResource<T>(path).LoadedAsset();
}

// A copy of a template whose root has a T. The template is released when the copy is destroyed.
template <class T>
engine::Ref<T> InstantiateResource(std::string_view path, engine::Ref<engine::SceneObject> parent = {}) {
  const IReleasableAsset<T> prototype = RequireResource<T>(path);
  const engine::Ref<T> copy = engine::Instantiate(prototype.LoadedAsset(), parent);
  copy->Own(prototype);
  return copy;
}

}  // namespace engine_support
