#pragma once

#include <functional>
#include <string_view>
#include <typeindex>

#include "base/type_info.h"
#include "engine/assets/asset_type.h"
#include "engine/templates/text.h"

// Writes the items of a text into described fields.
namespace engine {

// Where the names of nodes are looked for. Without a node every name is an asset's.
struct Scope {
  SceneObject* node = nullptr;
  // The search does not go above this; a copy of a living node goes on at `outside`.
  SceneObject* root = nullptr;
  SceneObject* outside = nullptr;
};

void ReadValue(const base::Type& type, void* value, const Item& item, const Scope& scope = {});
// The item names the field, and may go on into it: `padding.left=8`. A word alone sets a flag.
void ReadField(const base::Type& record, void* object, const Item& item, const Scope& scope = {});
// The node itself if it fits, else its first component that does, else the first below it; or null.
Object* FindFitting(SceneObject& node, const AssetType& type);

// Gives a type a written form of its own. At namespace level: `const ValueReader curves(&ReadCurve);`
struct ValueReader {
  template <class T>
  explicit ValueReader(T (*read)(const Item&)) {
    Add(typeid(T), [read](void* value, const Item& item) { *static_cast<T*>(value) = read(item); });
  }

 private:
  static void Add(std::type_index type, std::function<void(void*, const Item&)> read);
};

}  // namespace engine
