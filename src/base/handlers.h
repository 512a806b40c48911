#pragma once

#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/subscription.h"

namespace base {

template <class M>
struct ClassOfMember;
template <class C, class M>
struct ClassOfMember<M C::*> {
  using type = C;
};

// A handler whose argument types are forgotten, so that lists of handlers are compiled once.
struct AnyHandler {
  void (*call)() = nullptr;
  void* target = nullptr;
  std::shared_ptr<void> closure;

  // The arguments must be those of the Handler that this was made from.
  template <class... Args>
  void Call(std::type_identity_t<Args>... arguments) const {
    reinterpret_cast<void (*)(void*, Args...)>(call)(target, std::forward<Args>(arguments)...);
  }
  bool operator==(const AnyHandler& other) const { return call == other.call && target == other.target; }
  explicit operator bool() const { return call != nullptr; }
};

// A method of an object; see Bind.
template <auto Method>
struct BoundMethod {
  typename ClassOfMember<decltype(Method)>::type* target;
};

// Converts to any Handler that the method fits: signal.AddListener(base::Bind<&Popup::Close>(this)).
template <auto Method>
BoundMethod<Method> Bind(typename ClassOfMember<decltype(Method)>::type* target) {
  return {target};
}

// Something to call, with an identity: the same method of the same object is the same handler, and a lambda equals
// only its own copies. A method that doesn't care for the arguments may take none.
template <class... Args>
class Handler {
 public:
  Handler() = default;

  template <auto Method>
  Handler(BoundMethod<Method> method) : erased{Erased(CallMethod<Method>), method.target, nullptr} {}

  template <class F>
    requires(!std::is_same_v<F, Handler> && std::is_invocable_v<F&, Args...>)
  Handler(F function) {
    erased.call = Erased(CallClosure<F>);
    erased.closure = std::shared_ptr<void>(static_cast<void*>(new F(std::move(function))), DeleteClosure<F>);
    erased.target = erased.closure.get();
  }

  template <auto Method>
  static Handler Of(typename ClassOfMember<decltype(Method)>::type* target) {
    return BoundMethod<Method>{target};
  }

  void operator()(Args... arguments) const { erased.Call<Args...>(std::forward<Args>(arguments)...); }
  bool operator==(const Handler&) const = default;
  explicit operator bool() const { return static_cast<bool>(erased); }
  const AnyHandler& Any() const { return erased; }

 private:
  static auto Erased(void (*call)(void*, Args...)) { return reinterpret_cast<void (*)()>(call); }

  template <auto Method>
  static void CallMethod(void* target, [[maybe_unused]] Args... arguments) {
    auto* object = static_cast<typename ClassOfMember<decltype(Method)>::type*>(target);
    if constexpr (std::is_invocable_v<decltype(Method), decltype(object), Args...>) {
      (object->*Method)(std::forward<Args>(arguments)...);
    } else {
      (object->*Method)();
    }
  }

  template <class F>
  static void CallClosure(void* closure, Args... arguments) {
    (*static_cast<F*>(closure))(std::forward<Args>(arguments)...);
  }

  template <class F>
  static void DeleteClosure(void* closure) {
    delete static_cast<F*>(closure);
  }

  AnyHandler erased;
};

// Handlers in the order of adding. The list never changes, it is replaced: a call in progress keeps its own.
class HandlerList {
 public:
  struct Slot {
    AnyHandler handler;
    // Set when the slot's subscription ends. Its owner may be gone by then, so not even a call in progress reaches it.
    std::shared_ptr<bool> ended;
  };
  using Slots = std::shared_ptr<const std::vector<Slot>>;

  void Add(AnyHandler handler);
  void RemoveFirst(const AnyHandler& handler);
  void RemoveLast(const AnyHandler& handler);
  void Clear() { slots.reset(); }
  // The subscription may outlive the list. An ended slot is swept out with the next change.
  Subscription Subscribe(AnyHandler handler);
  bool Contains(const AnyHandler& handler) const;
  size_t Count() const;

  template <class... Args>
  void Call(std::type_identity_t<Args>&... arguments) const {
    const Slots frozen = slots;
    if (!frozen) return;
    for (const Slot& slot : *frozen) {
      if (!slot.ended || !*slot.ended) slot.handler.Call<Args...>(arguments...);
    }
  }

 private:
  std::vector<Slot> LivingSlots() const;
  void Replace(std::vector<Slot> next);

  Slots slots;
};

// An event that many may handle. A change during a call counts from the next call; an error skips the rest.
template <class... Args>
class Handlers {
 public:
  void Add(const Handler<Args...>& handler) { list.Add(handler.Any()); }
  // A handler that is there already moves to the end.
  void AddOnce(const Handler<Args...>& handler) {
    RemoveLast(handler);
    Add(handler);
  }
  void RemoveLast(const Handler<Args...>& handler) { list.RemoveLast(handler.Any()); }
  Subscription Subscribe(const Handler<Args...>& handler) { return list.Subscribe(handler.Any()); }
  void Clear() { list.Clear(); }
  bool IsEmpty() const { return list.Count() == 0; }
  size_t Count() const { return list.Count(); }

  void operator()(Args... arguments) const { list.Call<Args...>(arguments...); }

 private:
  HandlerList list;
};

}  // namespace base
