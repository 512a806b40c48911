#pragma once

#include <memory>
#include <vector>

#include "base/object.h"
#include "base/subscription.h"
#include "framework/events/event.h"

namespace framework {

// Carries events to the handlers of exactly the type that the publisher names, in the order of subscribing.
// A change of subscriptions counts from the next publish. A handler's error ends the publish and reaches the publisher.
class IEventBus : public virtual base::Object {
 public:
  IEventBus();
  IEventBus(const IEventBus&) = delete;
  IEventBus& operator=(const IEventBus&) = delete;
  ~IEventBus() override;

  template <class Event>
  void Publish(const Event& message) {
    Deliver({EventType::Of<Event>(), &message});
  }
  // Keeps no handler from an event because another has failed: an error is reported, and the next handler called. For
  // whoever still has something to book, to pay or to free.
  template <class Event>
  void PublishToAll(const Event& message) {
    Deliver({EventType::Of<Event>(), &message, true});
  }

  // Subscribes for as long as the answer lives; the bus may go first. Once the subscription has ended, its handler is
  // not called even by a publish that is under way, since its owner may be gone.
  template <auto Method>
  [[nodiscard]] base::Subscription Listen(EventHandler::TargetOf<Method>* target) {
    return Listen(EventHandler::Of<Method>(target));
  }
  template <class Event, class Function>
  [[nodiscard]] base::Subscription Listen(Function function) {
    return Listen(EventHandler::For<Event>(std::move(function)));
  }
  [[nodiscard]] base::Subscription Listen(EventHandler handler);

  // Subscribes until Unsubscribe. A handler that is there already moves to the end.
  template <auto Method>
  void Subscribe(EventHandler::TargetOf<Method>* target) {
    AddHandler(EventHandler::Of<Method>(target));
  }
  template <class Event, class Function>
  EventHandler Subscribe(Function function) {
    EventHandler handler = EventHandler::For<Event>(std::move(function));
    AddHandler(handler);
    return handler;
  }
  void Subscribe(const EventHandler& handler) { AddHandler(handler); }

  template <auto Method>
  void Unsubscribe(EventHandler::TargetOf<Method>* target) {
    RemoveHandler(EventHandler::Of<Method>(target));
  }
  void Unsubscribe(const EventHandler& handler) { RemoveHandler(handler); }

  // Expires with the bus.
  std::weak_ptr<IEventBus> Life() const { return life; }

  // What a kind of bus implements.
  virtual void Deliver(AnyEvent event) = 0;
  virtual void AddHandler(const EventHandler& handler) = 0;
  virtual void RemoveHandler(const EventHandler& handler) = 0;

 protected:
  // For a destructor whose members may hold subscriptions to this very bus.
  void EndLife() { life.reset(); }

 private:
  std::shared_ptr<IEventBus> life;
};

class EventBus final : public IEventBus {
 public:
  EventBus();
  ~EventBus() override;

  // True once anything was subscribed for the type, even if all have left since.
  bool HasHandlerFor(const EventType& type) const;
  template <class Event>
  bool HasHandlerFor() const {
    return HasHandlerFor(EventType::Of<Event>());
  }

  void Deliver(AnyEvent event) override;
  void AddHandler(const EventHandler& handler) override;
  void RemoveHandler(const EventHandler& handler) override;

 private:
  using HandlerList = std::vector<EventHandler>;
  HandlerList& ListToChange(const EventType& type);

  // By the index of the event's type. A publish shares the list that it walks, which is then copied before a change.
  std::vector<std::shared_ptr<HandlerList>> genericHandlers;
};

}  // namespace framework
