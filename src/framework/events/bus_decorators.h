#pragma once

#include <memory>
#include <vector>

#include "framework/events/event_bus.h"
#include "framework/maybe_owned.h"

namespace framework {

// Passes everything on to an inner bus.
class EventBusDecorator : public IEventBus {
 public:
  void Deliver(AnyEvent event) override { eventBus->Deliver(event); }
  void AddHandler(const EventHandler& handler) override { eventBus->AddHandler(handler); }
  void RemoveHandler(const EventHandler& handler) override;

 protected:
  explicit EventBusDecorator(MaybeOwned<IEventBus> eventBus);

 private:
  MaybeOwned<IEventBus> eventBus;
  std::weak_ptr<IEventBus> innerLife;
};

// Sees every event after all its subscribers have.
class IBusPostProcessor : public virtual base::Object {
 public:
  virtual void PostProcess(AnyEvent event) = 0;
};

// Chained calls collect their processors on one wrapper, in the order of the calls.
std::shared_ptr<IEventBus> WithPostProcessor(std::shared_ptr<IEventBus> eventBus,
                                             MaybeOwned<IBusPostProcessor> postProcessor);

// Publishes on a second bus after its own subscribers have run. Subscriptions stay on the first.
class ForwardingEventBus final : public EventBusDecorator {
 public:
  ForwardingEventBus(MaybeOwned<IEventBus> eventBus, MaybeOwned<IEventBus> busToForwardTo);

  void Deliver(AnyEvent event) override;

 private:
  MaybeOwned<IEventBus> busToForwardTo;
};

// Remembers what is subscribed through it, and unsubscribes it all on demand or when it goes.
class TrackingEventBus final : public EventBusDecorator, public virtual base::IDisposable {
 public:
  explicit TrackingEventBus(MaybeOwned<IEventBus> eventBus);
  ~TrackingEventBus() override;

  void UnregisterAll();
  void Dispose() override { UnregisterAll(); }

  void AddHandler(const EventHandler& handler) override;

 private:
  std::vector<EventHandler> subscriptions;
};

std::shared_ptr<ForwardingEventBus> WithForwardingTo(MaybeOwned<IEventBus> original,
                                                     MaybeOwned<IEventBus> busToForwardTo);
std::shared_ptr<TrackingEventBus> WithSubscriptionTracking(MaybeOwned<IEventBus> bus);

}  // namespace framework
