#pragma once
// Lets the engine's own values and references be described fields.

#include <functional>
#include <string>

#include "base/type.h"
#include "engine/assets/asset_type.h"
#include "engine/core/key.h"
#include "engine/core/layer.h"
#include "engine/math/color.h"
#include "engine/math/shapes.h"

namespace engine {

// What generic code knows of a `Ref<T>` or an `OptionalRef<T>`.
struct ReferenceType {
  // Null for any other type.
  static const ReferenceType* Of(const base::Type& type) {
    return type.family == "Ref" ? static_cast<const ReferenceType*>(type.extra) : nullptr;
  }

  template <class T>
  static void Fill(base::Type& type, bool needed) {
    type.family = "Ref";
    type.extra = new ReferenceType{AssetType::Of<T>(), needed, [](void* field, Object* target) {
                                     *static_cast<Ref<T>*>(field) = dynamic_cast<T*>(target);
                                   }};
  }

  AssetType target;
  bool needed;
  void (*assign)(void* field, Object* target);
};

// Visits every reference among an object's described fields, in lists, maps and records too.
using ReferenceVisitor = std::function<void(std::string_view field, const ReferenceType&, AnyRef&)>;
void ForEachReference(Object& object, const ReferenceVisitor& visit);
// Lets go of the destroyed objects that it refers to, so that no ring keeps memory.
void DropDeadReferences(Object& object);

}  // namespace engine

namespace base {

void Describe(Describing<engine::Vec2>& type);
void Describe(Describing<engine::Vec3>& type);
void Describe(Describing<engine::Vec4>& type);
void Describe(Describing<engine::Quat>& type);
void Describe(Describing<engine::Color>& type);
void Describe(Describing<engine::Rect>& type);

template <class T>
struct CustomType<engine::Ref<T>> {
  static void Fill(Type& type) { engine::ReferenceType::Fill<T>(type, true); }
};

template <class T>
struct CustomType<engine::OptionalRef<T>> {
  static void Fill(Type& type) { engine::ReferenceType::Fill<T>(type, false); }
};

template <>
struct CustomType<engine::Key> {
  static void Fill(Type& type);
};

template <>
struct CustomType<engine::Layer> {
  static void Fill(Type& type);
};

// Written as "all", or as names with commas between them.
template <>
struct CustomType<engine::LayerMask> {
  static void Fill(Type& type);
};

template <>
struct CustomType<engine::AssetReference> {
  static void Fill(Type& type);
};

}  // namespace base
