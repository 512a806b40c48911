#pragma once

#include <cstddef>
#include <string>
#include <typeindex>
#include <typeinfo>

namespace base {

// The root of whatever is registered, found, or asked "are you a ...?". Interfaces derive from it virtually.
struct Object {
  virtual ~Object() = default;
};

// typeid(T) for the type named at a call, typeid(object) for an object's own class.
using TypeKey = std::type_index;

// For maps by type: faster than the key's own hash, which reads the whole name.
struct TypeKeyHash {
  size_t operator()(TypeKey key) const noexcept { return reinterpret_cast<size_t>(key.name()); }
};

// "CardCleared"
const std::string& NameOf(TypeKey type);
// "rules::CardCleared"
const std::string& FullNameOf(TypeKey type);

template <class T>
const std::string& NameOf() {
  return NameOf(typeid(T));
}

template <class T>
const std::string& FullNameOf() {
  return FullNameOf(typeid(T));
}

}  // namespace base
