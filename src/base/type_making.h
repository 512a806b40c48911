/*
 * Builds the runtime Type of a C++ type out of templates. TypeOf makes it on the first call for
 * each type: MakeType first stores how to create and destroy a value, then takes a CustomType
 * specialization if there is one, and otherwise a FillKind overload chosen by a null T*. Vectors,
 * optionals and shared pointers have overloads of their own; the last one sorts out the rest and
 * hands maps to FillMap and classes to FillRecord. What is stored are plain functions on void*, so
 * a caller must pass the address of exactly the type that the Type was made for.
 */
#pragma once
// How TypeOf makes the Type of each kind of C++ type. Include base/type.h, not this.

#include "base/type.h"

namespace base {
namespace detail {

template <class T>
void* Make() {
  // The parentheses matter: new int() is 0, while new int would hold an indeterminate value.
  return new T();
}

template <class T>
void Destroy(void* value) {
  std::default_delete<T>()(static_cast<T*>(value));
}

// A type that can't be made by a public default constructor, or is abstract, keeps both makers
// null, and CanCreate then answers false.
template <class T>
void FillCreation(Type& type) {
  if constexpr (requires { new T(); }) {
    type.make = &Make<T>;
    type.destroy = &Destroy<T>;
    // For a class with enable_shared_from_this, the pointer must be made as a T. A shared pointer
    // built from the void* that `make` returns would never set the weak pointer inside the object,
    // and shared_from_this would throw.
    if constexpr (requires(T& value) { value.weak_from_this(); }) {
      type.makeShared = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
    }
  }
}

template <class E>
void FillKind(Type& type, std::vector<E>*) {
  using List = std::vector<E>;
  type.kind = Type::Kind::List;
  // The address of TypeOf is stored and not its result. A call here would, for a type that
  // contains itself, enter the initialization of the same static again, which is undefined.
  type.element = &TypeOf<E>;
  type.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
  type.resize = [](void* list, size_t count) { static_cast<List*>(list)->resize(count); };
  // A vector<bool> packs its flags into bits, so there is no bool to point at. `at` answers the
  // address of one of two shared constants, flags[1] for a set element, and nothing may be written
  // through it.
  if constexpr (std::is_same_v<E, bool>) {
    type.at = [](const void* list, size_t index) -> void* {
      static constexpr bool flags[] = {false, true};
      return const_cast<bool*>(&flags[(*static_cast<const List*>(list))[index]]);
    };
    type.storeFlag = [](void* list, size_t index, bool flag) { (*static_cast<List*>(list))[index] = flag; };
  } else {
    type.at = [](const void* list, size_t index) -> void* {
      // The index isn't checked, and the pointer holds only until the vector reallocates. The
      // const is cast away for callers that own a mutable list.
      return const_cast<E*>(static_cast<const List*>(list)->data() + index);
    };
  }
}

template <class E>
void FillKind(Type& type, std::optional<E>*) {
  using Optional = std::optional<E>;
  type.kind = Type::Kind::Optional;
  type.element = &TypeOf<E>;
  type.count = [](const void* slot) -> size_t { return static_cast<const Optional*>(slot)->has_value(); };
  // The index is ignored, and an empty optional is not checked for: `count` must have answered 1
  // before.
  type.at = [](const void* slot, size_t) -> void* { return const_cast<E*>(&**static_cast<const Optional*>(slot)); };
  type.resize = [](void* slot, size_t count) {
    auto& optional = *static_cast<Optional*>(slot);
    if (count == 0) {
      optional.reset();
    } else if (!optional) {
      // Only an empty optional gets a new default value, so resizing a full one to 1 keeps what it
      // holds.
      optional.emplace();
    }
  };
}

// Held may be const, as in shared_ptr<const T>. E drops the const, so that both forms share one
// element type and can be filled through `point`.
template <class Held>
void FillKind(Type& type, std::shared_ptr<Held>*) {
  using Shared = std::shared_ptr<Held>;
  using E = std::remove_const_t<Held>;
  type.kind = Type::Kind::Shared;
  type.element = &TypeOf<E>;
  type.count = [](const void* slot) -> size_t { return static_cast<const Shared*>(slot)->get() != nullptr; };
  type.at = [](const void* slot, size_t) -> void* { return const_cast<E*>(static_cast<const Shared*>(slot)->get()); };
  // The new pointer shares ownership with the target. The void* is cast straight to E*, so it must
  // be the address of the E part, not of a derived object whose E lies at another offset.
  type.point = [](void* slot, const std::shared_ptr<void>& target) {
    *static_cast<Shared*>(slot) = Shared(target, static_cast<E*>(target.get()));
  };
  // A function without captures can't reach `type`, hence the way through TypeOf, which is
  // complete by the time anyone resizes. Count 0 drops the object; any other count creates one
  // only where there is none, and fails with Create if E can't be made.
  type.resize = [](void* slot, size_t count) {
    if (count == 0 || !*static_cast<Shared*>(slot)) {
      TypeOf<Shared>().point(slot, count == 0 ? nullptr : TypeOf<E>().Create());
    }
  };
  type.pointee = [](const void* slot) -> TypedPointer {
    E* object = const_cast<E*>(static_cast<const Shared*>(slot)->get());
    const TypedPointer declared{&TypeOf<E>(), object};
    if constexpr (std::is_polymorphic_v<E>) {
      // typeid gives the class that the object really has, and the cast to const void* gives the
      // start of that whole object, which may differ from the address of its E part. The null
      // check comes first because typeid of a dereferenced null pointer throws.
      if (object) return AsOwnClass(declared, typeid(*object), dynamic_cast<const void*>(object));
    }
    return declared;
  };
}

template <class Map>
void FillMap(Type& type) {
  using Key = typename Map::key_type;
  type.kind = Type::Kind::Map;
  type.keyType = &TypeOf<Key>;
  type.element = &TypeOf<typename Map::mapped_type>;
  type.count = [](const void* map) -> size_t { return static_cast<const Map*>(map)->size(); };
  // The count is ignored: any resize empties the map.
  type.resize = [](void* map, size_t) { static_cast<Map*>(map)->clear(); };
  type.entry = [](void* map, const void* key) -> void* {
    // A missing key is added with a default value, so this can't serve as a mere lookup.
    return &(*static_cast<Map*>(map))[*static_cast<const Key*>(key)];
  };
  type.forEach = [](const void* map, const Type::EntryVisitor& visit) {
    for (const auto& entry : *static_cast<const Map*>(map)) visit(&entry.first, &entry.second);
  };
}

// A class that only inherits a description has the members of that base.
template <class Base>
Base* DescribedBy(void (*)(Describing<Base>&));

// The first description that compiles wins: the class's own static Describe, a free Describe for
// it, then a Describe inherited from a base. Without any of them a class with data becomes Opaque,
// while an empty one stays a Record without members.
template <class R>
void FillRecord(Type& type) {
  if constexpr (std::is_convertible_v<R*, Object*>) {
    type.toObject = [](void* record) -> Object* { return static_cast<R*>(record); };
    // Answers null when the object is not an R.
    type.fromObject = [](Object* object) -> void* { return dynamic_cast<R*>(object); };
  }
  Describing<R> describing(type);
  if constexpr (requires { R::Describe(describing); }) {
    R::Describe(describing);
  } else if constexpr (requires { Describe(describing); }) {
    Describe(describing);
  } else if constexpr (requires { DescribedBy(&R::Describe); }) {
    // &R::Describe names the inherited function, whose parameter tells DescribedBy the base.
    // DescribedBy is only used inside decltype and needs no body.
    describing.template From<std::remove_pointer_t<decltype(DescribedBy(&R::Describe))>>();
  } else if constexpr (!std::is_empty_v<R>) {
    type.kind = Type::Kind::Opaque;
  }
}

template <class T>
void FillKind(Type& type, T*) {
  // bool is an integral type too, so it has to be asked for before the integers.
  if constexpr (std::is_same_v<T, bool>) {
    type.kind = Type::Kind::Bool;
  } else if constexpr (std::is_integral_v<T>) {
    type.kind = Type::Kind::Integer;
    type.isSigned = std::is_signed_v<T>;
  } else if constexpr (std::is_floating_point_v<T>) {
    type.kind = std::is_same_v<T, float> ? Type::Kind::Float : Type::Kind::Double;
  } else if constexpr (std::is_same_v<T, std::string>) {
    type.kind = Type::Kind::Text;
  } else if constexpr (std::is_enum_v<T>) {
    type.kind = Type::Kind::Enum;
    type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
    if constexpr (NamedEnum<T>) type.names = &NamesOf<T>();
  } else if constexpr (requires { typename T::mapped_type; }) {
    // Any class with a mapped_type counts as a map, ahead of the search for a description.
    FillMap<T>(type);
  } else {
    FillRecord<T>(type);
  }
}

template <class T>
const Type* MakeType() {
  auto* type = new Type(typeid(T), sizeof(T));
  FillCreation<T>(*type);
  // Asked first, so that a specialization also overrides the kinds handled by FillKind. The kind
  // is set before Fill runs, which may therefore still change it.
  if constexpr (requires { CustomType<T>::Fill(*type); }) {
    type->kind = Type::Kind::Custom;
    CustomType<T>::Fill(*type);
  } else {
    FillKind(*type, static_cast<T*>(nullptr));
  }
  return type;
}

}  // namespace detail

// Types are never destroyed, so that whatever ends with the process may still use them.
template <class T>
const Type& TypeOf() {
  // A local static is initialized once, even when several threads ask for the type at the same
  // time.
  static const Type* const type = detail::MakeType<T>();
  return *type;
}

}  // namespace base
