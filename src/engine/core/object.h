#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "base/describe_fwd.h"
#include "base/object.h"

namespace engine {

// A scene object, a component or an asset. Made by `New`, `SceneObject::Create` or `Add`, and
// never on the stack. Once destroyed it stays readable for as long as a `Ref` points at it.
class Object : public virtual base::Object {
 public:
  Object() = default;
  Object(const Object& other) : base::Object(), objectName(other.objectName) {}
  Object& operator=(const Object&) { return *this; }

  virtual const std::string& Name() const { return objectName; }
  virtual void SetName(std::string newName) { objectName = std::move(newName); }

  bool Exists() const { return !objectGone; }
  // Only marks: the object lives until the end of the frame in which the scaled time has passed.
  void Destroy(float afterSeconds = 0);
  void DestroyNow();

 protected:
  // Runs once, while the object still exists.
  virtual void TearDown() {}

 private:
  friend class AnyRef;
  friend class Assets;
  friend class SceneObject;
  friend class Component;
  friend class World;

  std::string objectName;
  mutable std::atomic<int> holderCount = 0;
  bool objectDying = false;
  bool objectGone = false;
};

// What all references share, whatever they point at.
class AnyRef {
 public:
  AnyRef() = default;
  AnyRef(const AnyRef& other) : AnyRef(other.object, other.typed) {}
  AnyRef(AnyRef&& other) noexcept
      : object(std::exchange(other.object, nullptr)), typed(std::exchange(other.typed, nullptr)) {}
  AnyRef& operator=(AnyRef other) noexcept {
    std::swap(object, other.object);
    std::swap(typed, other.typed);
    return *this;
  }
  ~AnyRef() {
    if (object != nullptr) {
      Release(object);
    }
  }

  explicit operator bool() const { return object != nullptr && object->Exists(); }
  // Null when absent or destroyed.
  Object* AsObject() const { return *this ? object : nullptr; }
  // The same before and after destruction.
  const void* Identity() const { return object; }

  friend bool operator==(const AnyRef& a, const AnyRef& b) { return a.AsObject() == b.AsObject(); }
  friend bool operator==(const AnyRef& a, std::nullptr_t) { return !a; }

 protected:
  AnyRef(Object* target, void* asType) : object(target), typed(asType) {
    if (object != nullptr) {
      object->holderCount.fetch_add(1, std::memory_order_relaxed);
    }
  }
  // Throws a null-reference error when nothing was ever pointed at.
  void* Checked() const { return typed != nullptr ? typed : FailAbsent(); }

  Object* object = nullptr;
  void* typed = nullptr;

 private:
  template <class>
  friend class Ref;

  static void Release(Object* object);
  [[noreturn]] static void* FailAbsent();
};

// Shares an object's memory, not its life: false, and equal to none, once the object is destroyed.
// T may be an interface, and need only be declared where the reference is merely held.
// As a described field it is *needed*: a template must bind it.
template <class T>
class Ref : public AnyRef {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : AnyRef(Root(target), const_cast<std::remove_const_t<T>*>(target)) {}
  template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
  Ref(const Ref<U>& other) : AnyRef(other.object, Erase(static_cast<U*>(other.typed))) {}

  // Both reach a destroyed object too.
  T* operator->() const { return static_cast<T*>(Checked()); }
  T& operator*() const { return *operator->(); }
  // Null when absent or destroyed.
  T* Get() const { return *this ? static_cast<T*>(typed) : nullptr; }

  // Absent unless the object is a U.
  template <class U>
  Ref<U> As() const {
    return Ref<U>(dynamic_cast<U*>(object));
  }
  // For code that knows nothing of the engine.
  std::shared_ptr<T> Shared() const { return {std::make_shared<AnyRef>(*this), Get()}; }

 private:
  static void* Erase(T* target) { return const_cast<std::remove_const_t<T>*>(target); }
  static Object* Root(T* target) {
    if constexpr (std::derived_from<T, Object>) {
      return const_cast<std::remove_const_t<T>*>(target);
    } else {
      return const_cast<Object*>(dynamic_cast<const Object*>(target));
    }
  }
};

// A described reference that a template may leave unbound.
template <class T>
class OptionalRef : public Ref<T> {
 public:
  using Ref<T>::Ref;
  OptionalRef() = default;
  OptionalRef(const Ref<T>& other) : Ref<T>(other) {}
};

// Makes an asset or another object that stands in no scene; it goes with its last reference.
template <class T, class... Args>
Ref<T> New(Args&&... args) {
  return Ref<T>(new T(std::forward<Args>(args)...));
}

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& ref) const { return hash<const void*>()(ref.Identity()); }
};
