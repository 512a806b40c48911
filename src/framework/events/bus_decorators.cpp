/*
 * Wraps a bus to add something around its deliveries or subscriptions, while the inner bus keeps
 * the handlers. An event goes to the inner bus first and then to the processors or the second bus,
 * so an error that leaves the inner Deliver keeps the event from them. The wrapper may own the
 * inner bus or merely borrow it, which is why removal first checks that it is still there.
 */
#include "framework/events/bus_decorators.h"

#include <algorithm>

namespace framework {
namespace {

class EventBusWithProcessors final : public EventBusDecorator {
 public:
  explicit EventBusWithProcessors(MaybeOwned<IEventBus> eventBus) : EventBusDecorator(std::move(eventBus)) {}

  void AddPostProcessor(MaybeOwned<IBusPostProcessor> processor) { postProcessors.push_back(std::move(processor)); }

  void Deliver(AnyEvent event) override {
    EventBusDecorator::Deliver(event);
    // Each processor is reached separately, so for an event published to all, the failure of one
    // does not keep it from the next.
    for (const auto& processor : postProcessors) event.Reach([&] { processor->PostProcess(event); });
  }

 private:
  std::vector<MaybeOwned<IBusPostProcessor>> postProcessors;
};

}  // namespace

// The life is read from the member, because the parameter of the same name has already been moved
// from.
EventBusDecorator::EventBusDecorator(MaybeOwned<IEventBus> eventBus)
    : eventBus(std::move(eventBus)), innerLife(this->eventBus->Life()) {}

void EventBusDecorator::RemoveHandler(const EventHandler& handler) {
  // Owners unsubscribe as they are torn down, which may be after a lent bus has gone.
  if (!innerLife.expired()) eventBus->RemoveHandler(handler);
}

std::shared_ptr<IEventBus> WithPostProcessor(std::shared_ptr<IEventBus> eventBus,
                                             MaybeOwned<IBusPostProcessor> postProcessor) {
  // Only the outermost bus is looked at: if it already has processors, it gets one more and the
  // same pointer is returned.
  auto wrapper = std::dynamic_pointer_cast<EventBusWithProcessors>(eventBus);
  if (!wrapper) wrapper = std::make_shared<EventBusWithProcessors>(std::move(eventBus));
  wrapper->AddPostProcessor(std::move(postProcessor));
  return wrapper;
}

ForwardingEventBus::ForwardingEventBus(MaybeOwned<IEventBus> eventBus, MaybeOwned<IEventBus> busToForwardTo)
    : EventBusDecorator(std::move(eventBus)), busToForwardTo(std::move(busToForwardTo)) {}

void ForwardingEventBus::Deliver(AnyEvent event) {
  EventBusDecorator::Deliver(event);
  busToForwardTo->Deliver(event);
}

TrackingEventBus::TrackingEventBus(MaybeOwned<IEventBus> eventBus) : EventBusDecorator(std::move(eventBus)) {}

TrackingEventBus::~TrackingEventBus() {
  // Must come first: dropping the handlers may end subscriptions made through this bus, and with
  // its life over they no longer call back into it.
  EndLife();
  UnregisterAll();
}

void TrackingEventBus::AddHandler(const EventHandler& handler) {
  EventBusDecorator::AddHandler(handler);
  const bool known = std::find(subscriptions.begin(), subscriptions.end(), handler) != subscriptions.end();
  // Subscribing again moves a handler to the end on the inner bus, but one entry here is enough to
  // remove it.
  if (!known) subscriptions.push_back(handler);
}

void TrackingEventBus::UnregisterAll() {
  for (const EventHandler& handler : std::exchange(subscriptions, {})) RemoveHandler(handler);
}

std::shared_ptr<ForwardingEventBus> WithForwardingTo(MaybeOwned<IEventBus> original,
                                                     MaybeOwned<IEventBus> busToForwardTo) {
  return std::make_shared<ForwardingEventBus>(std::move(original), std::move(busToForwardTo));
}

std::shared_ptr<TrackingEventBus> WithSubscriptionTracking(MaybeOwned<IEventBus> bus) {
  return std::make_shared<TrackingEventBus>(std::move(bus));
}

}  // namespace framework
