#pragma once

#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "base/type.h"
#include "engine/core/component.h"
#include "engine/core/fields.h"

// Makes a component known to templates, under the name of its class. In its .cpp:
//   COMPONENT(Pawn);
//   COMPONENT(Pawn).Method<&Pawn::Land>("Land");  // clip events may call Land
// A class with fields of its own has a `Describe`; any other uses that of its base class.
#define COMPONENT(Class) [[maybe_unused]] static const auto registered##Class = ::engine::Registration<Class>(#Class)

// The same for a data asset.
#define DATA_ASSET(Class) COMPONENT(Class)

namespace engine {

// A class that a text can ask for by name.
struct ObjectClass {
  struct Method {
    std::string name;
    void (*call)(Object& target, std::string_view argument);
  };

  static const ObjectClass* Find(std::string_view name);
  static const ObjectClass* Find(std::type_index key);
  static ObjectClass& Add(ObjectClass added);
  static std::vector<const ObjectClass*> All();

  // Whether this is the other class or derives from it.
  bool IsA(const ObjectClass& other) const;

  std::string name;
  std::type_index key;
  bool isComponent = false;
  bool isTransform = false;
  Ref<Object> (*make)() = nullptr;
  bool (*matches)(const Object&) = nullptr;
  // The described fields, and the address that they are counted from; null without any.
  const base::Type& (*fields)() = nullptr;
  void* (*record)(Object&) = nullptr;
  std::vector<Method> methods = {};
};

template <class T>
class Registration {
 public:
  explicit Registration(std::string_view name)
      : entry(&ObjectClass::Add({.name = std::string(name), .key = typeid(T)})) {
    if constexpr (std::is_default_constructible_v<T>) {
      entry->make = [] { return Ref<Object>(new T()); };
    }
    entry->isComponent = std::is_base_of_v<Component, T>;
    entry->isTransform = std::is_base_of_v<Transform, T>;
    entry->matches = [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; };
    if constexpr (requires { &T::Describe; }) {
      UseFields(&T::Describe);
    }
  }

  // The method takes nothing, or the event's argument as a `std::string_view`.
  template <auto Function>
  Registration Method(std::string_view name) const {
    entry->methods.push_back({std::string(name), &Call<Function>});
    return *this;
  }

 private:
  template <class Described>
  void UseFields(void (*)(base::Describing<Described>&)) {
    entry->fields = []() -> const base::Type& { return base::TypeOf<Described>(); };
    entry->record = [](Object& object) -> void* { return static_cast<Described*>(static_cast<T*>(&object)); };
  }

  template <auto Function>
  static void Call(Object& target, [[maybe_unused]] std::string_view argument) {
    if constexpr (std::is_invocable_v<decltype(Function), T&>) {
      (static_cast<T&>(target).*Function)();
    } else {
      (static_cast<T&>(target).*Function)(argument);
    }
  }

  ObjectClass* entry;
};

}  // namespace engine
