#pragma once
// Shapes that settings and saved records store under fixed member names.

#include <optional>

#include "base/ordered_map.h"
#include "base/type.h"
#include "framework/serializable_pair.h"

namespace framework {

// In saved JSON it is two lists, "keys" and "values", of records with the one member "value".
template <class Key, class Value>
using GenericDictionary = base::OrderedMap<Key, Value>;

// Stored as {"hasValue": true, "value": 7}.
template <class T>
class SerializableNullable {
 public:
  static void Describe(base::Describing<SerializableNullable>& type) {
    type.template Add<&SerializableNullable::hasValue>("hasValue").template Add<&SerializableNullable::value>("value");
  }

  SerializableNullable() = default;
  SerializableNullable(std::optional<T> optional) : hasValue(optional.has_value()), value(optional.value_or(T{})) {}

  std::optional<T> Value() const { return hasValue ? std::optional(value) : std::nullopt; }
  operator std::optional<T>() const { return Value(); }

 private:
  bool hasValue = false;
  T value{};
};

}  // namespace framework
