#pragma once

#include <compare>
#include <string>
#include <typeindex>

#include "engine/core/object.h"

namespace engine {

class Component;
class SceneObject;

// Settings, decks and the like: described fields, filled from an `.asset` file.
class DataAsset : public Object {};

// An asset that is named now and loaded later. Equal by its text, and stored as that text.
struct AssetReference {
  std::string id;

  bool IsSet() const { return !id.empty(); }
  auto operator<=>(const AssetReference&) const = default;
};

// The class or interface that an object is asked for as.
struct AssetType {
  // `Either` is an interface, or `Object` itself.
  enum Home { InScene, InFile, Either };

  template <class T>
  static AssetType Of() {
    return {typeid(T), &Matches<T>, HomeOf<T>()};
  }

  std::type_index key;
  bool (*matches)(const Object&);
  Home home;

 private:
  template <class T>
  static bool Matches(const Object& object) {
    return dynamic_cast<const T*>(&object) != nullptr;
  }

  template <class T>
  static constexpr Home HomeOf() {
    if (std::is_base_of_v<Component, T> || std::is_same_v<SceneObject, T>) {
      return InScene;
    }
    return std::is_base_of_v<Object, T> && !std::is_same_v<Object, T> ? InFile : Either;
  }
};

}  // namespace engine
