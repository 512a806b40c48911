#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "framework/events/event_bus.h"

namespace framework {

// Collects events while a frame runs and hands them on when its owner asks, unless an event that blocks them came in
// the same batch, earlier or later.
class EventBuffer final : public virtual base::IDisposable {
 public:
  struct BufferedEvent {
    const EventType* type;
    std::shared_ptr<const void> message;
  };
  using Events = std::vector<BufferedEvent>;
  using Predicate = std::function<bool(const Events&)>;

  // Over the global context's bus.
  EventBuffer();
  explicit EventBuffer(IEventBus& eventBus) : eventBus(eventBus) {}
  EventBuffer(const EventBuffer&) = delete;

  // Only collects the type.
  template <class Event>
  void Register() {
    const EventType& type = EventType::Of<Event>();
    if (!subscriptions.contains(&type)) subscriptions[&type] = eventBus.Listen<&EventBuffer::OnEvent<Event>>(this);
  }
  // Once for each type.
  template <class Event, class Callback>
  void Register(Callback callback, Predicate predicate) {
    Register<Event>();
    AddCallback({EventHandler::For<Event>(std::move(callback)), std::move(predicate)});
  }
  template <class Event, class... BlockingEvents, class Callback>
  void RegisterWithBlockingEvents(Callback callback) {
    (Register<BlockingEvents>(), ...);
    Register<Event>(std::move(callback), [](const Events& events) {
      return (DoesNotExist(EventType::Of<BlockingEvents>(), events) && ...);
    });
  }
  template <class Event, class BlockingEvent, class Callback>
  void RegisterWithBlockingEvent(Callback callback) {
    RegisterWithBlockingEvents<Event, BlockingEvent>(std::move(callback));
  }
  static bool DoesNotExist(const EventType& type, const Events& events);

  // Delivers in the order of arrival, and empties the buffer. What a callback publishes waits for the next time.
  void ProcessBufferedEvents();
  void Dispose() override;

 private:
  struct PredicatedCallback {
    EventHandler callback;
    Predicate predicate;
  };

  template <class Event>
  void OnEvent(const Event& event) {
    const EventType& type = EventType::Of<Event>();
    bufferedEvents.push_back({&type, type.Copy(&event)});
  }
  void AddCallback(PredicatedCallback added);

  IEventBus& eventBus;
  Events bufferedEvents;
  std::map<const EventType*, PredicatedCallback> eventTypeToPredicatedCallbacks;
  std::map<const EventType*, base::Subscription> subscriptions;
};

}  // namespace framework
