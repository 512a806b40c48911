#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "base/handlers.h"
#include "base/run_reporting.h"

namespace framework {

// Any copyable type can be an event. This base is for those that want to be published under a common name as well.
struct IEvent {};

// What a bus knows of an event's type. There is one for each type, so addresses can be compared.
class EventType {
 public:
  template <class Event>
  static const EventType& Of() {
    static const EventType type(typeid(Event), CallAs<Event>, CloneAs<Event>, DestroyAs<Event>);
    return type;
  }

  const std::type_info& Key() const { return key; }
  // Small and dense: a bus finds its handlers without hashing.
  size_t Index() const { return index; }
  std::shared_ptr<const void> Copy(const void* message) const;
  void Call(const base::AnyHandler& handler, const void* message) const { call(handler, message); }

 private:
  using Caller = void (*)(const base::AnyHandler&, const void*);
  using Cloner = const void* (*)(const void*);
  using Destroyer = void (*)(const void*);

  EventType(const std::type_info& key, Caller call, Cloner clone, Destroyer destroy);
  EventType(const EventType&) = delete;

  template <class Event>
  static void CallAs(const base::AnyHandler& handler, const void* message) {
    handler.Call<const Event&>(*static_cast<const Event*>(message));
  }
  template <class Event>
  static const void* CloneAs([[maybe_unused]] const void* message) {
    if constexpr (std::is_copy_constructible_v<Event>) return new Event(*static_cast<const Event*>(message));
    return nullptr;
  }
  template <class Event>
  static void DestroyAs([[maybe_unused]] const void* copy) {
    if constexpr (std::is_copy_constructible_v<Event>) delete static_cast<const Event*>(copy);
  }

  const std::type_info& key;
  Caller call;
  Cloner clone;
  Destroyer destroy;
  size_t index;
};

// An event on its way, under the type that its publisher named. Valid for the length of the publish.
struct AnyEvent {
  const EventType& type;
  const void* message;
  // See `IEventBus::PublishToAll`.
  bool isForAll = false;

  template <class Event>
  const Event* As() const {
    return &type == &EventType::Of<Event>() ? static_cast<const Event*>(message) : nullptr;
  }

  // How a bus reaches one of several receivers.
  template <class Action>
  void Reach(const Action& receiver) const {
    if (isForAll) {
      base::RunReporting(receiver);
    } else {
      receiver();
    }
  }
};

// Who receives one type of event. The same method on the same object is the same handler; one made from a function
// equals only its own copies.
class EventHandler {
 public:
  template <auto Method>
  using TargetOf = typename base::ClassOfMember<decltype(Method)>::type;

  // The event is the one that the method takes.
  template <auto Method>
  static EventHandler Of(TargetOf<Method>* target) {
    return For<std::remove_pointer_t<decltype(EventOf(Method))>>(base::Bind<Method>(target));
  }

  // A lambda or a base::Bind that takes the event, or nothing.
  template <class Event, class Function>
  static EventHandler For(Function function) {
    if constexpr (std::is_convertible_v<Function, base::Handler<const Event&>>) {
      return EventHandler(EventType::Of<Event>(), base::Handler<const Event&>(std::move(function)).Any());
    } else {
      return For<Event>([function = std::move(function)](const Event&) mutable { function(); });
    }
  }

  const EventType& Type() const { return *type; }
  void operator()(const void* message) const {
    if (!silenced || !*silenced) type->Call(handler, message);
  }
  bool operator==(const EventHandler& other) const { return type == other.type && handler == other.handler; }

 private:
  friend class IEventBus;

  EventHandler(const EventType& type, base::AnyHandler handler) : type(&type), handler(std::move(handler)) {}

  template <class Result, class Owner, class Argument>
  static std::remove_cvref_t<Argument>* EventOf(Result (Owner::*)(Argument));
  template <class Result, class Owner, class Argument>
  static std::remove_cvref_t<Argument>* EventOf(Result (Owner::*)(Argument) const);

  const EventType* type;
  base::AnyHandler handler;
  std::shared_ptr<bool> silenced;
};

}  // namespace framework
