#pragma once

#include <string>
#include <string_view>
#include <typeindex>

#include "base/object.h"

namespace framework {

class ISettingsProvider : public virtual base::Object {
 public:
  // The one settings object of that class or interface.
  template <class T>
  T& GetSettings() {
    return dynamic_cast<T&>(GetSettings(
        typeid(T), [](const base::Object& candidate) { return dynamic_cast<const T*>(&candidate) != nullptr; }));
  }

  using TypeTest = bool (*)(const base::Object&);
  virtual base::Object& GetSettings(std::type_index type, TypeTest isOfType) = 0;
};

}  // namespace framework
