#pragma once

#include <string>

#include "base/type.h"

namespace framework {

template <class Key, class Value>
struct SerializablePair {
  static void Describe(base::Describing<SerializablePair>& type) {
    type.template Add<&SerializablePair::key>("key").template Add<&SerializablePair::value>("value");
  }
  bool operator==(const SerializablePair&) const = default;

  Key key{};
  Value value{};
};

using SerializableStringPair = SerializablePair<std::string, std::string>;

}  // namespace framework
