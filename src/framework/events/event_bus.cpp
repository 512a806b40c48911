/*
 * Keeps one list of handlers for each event type, found by the type's index, and calls them in
 * order. Deliver holds the list while walking it, and ListToChange copies a list that is held, so
 * handlers may subscribe and unsubscribe freely during a publish. Listen adds a flag shared with
 * the bus's copies of the handler, by which an ended subscription silences even a list already
 * being walked.
 */
#include "framework/events/event_bus.h"

#include <algorithm>
#include <atomic>

#include "base/errors.h"

namespace framework {
namespace {

// Gives each type the next index on its first use; atomic because first uses may come from several
// threads.
std::atomic<size_t> eventTypeCount;

}  // namespace

EventType::EventType(const std::type_info& key, Caller call, Cloner clone, Destroyer destroy)
    : key(key), call(call), clone(clone), destroy(destroy), index(eventTypeCount++) {}

std::shared_ptr<const void> EventType::Copy(const void* message) const {
  const void* copy = clone(message);
  if (!copy) throw base::NotSupportedError("An event that cannot be copied cannot be held back: " + base::NameOf(key));
  // The destroyer travels with the pointer, so the copy is deleted as its real type although the
  // pointer is void.
  return {copy, destroy};
}

// The deleter does nothing: this pointer owns no bus and only lets weak pointers notice its end.
IEventBus::IEventBus() : life(this, [](IEventBus*) {}) {}

IEventBus::~IEventBus() = default;

base::Subscription IEventBus::Listen(EventHandler handler) {
  const auto silenced = std::make_shared<bool>(false);
  handler.silenced = silenced;
  AddHandler(handler);
  // Only the bus keeps what the handler captured: that may end a wait, and who waits may own this subscription.
  handler.handler.closure.reset();
  handler.silenced.reset();
  return base::Subscription([bus = Life(), flag = std::weak_ptr(silenced), handler = std::move(handler)] {
    const auto silenced = flag.lock();
    // The flag lives only as long as some copy of this handler. If the bus has dropped it, or an
    // equal handler has replaced it, there is nothing to remove, and the newer one stays.
    if (!silenced) return;
    *silenced = true;
    if (const auto alive = bus.lock()) alive->RemoveHandler(handler);
  });
}

EventBus::EventBus() = default;

EventBus::~EventBus() {
  EndLife();
}

bool EventBus::HasHandlerFor(const EventType& type) const {
  return type.Index() < genericHandlers.size() && genericHandlers[type.Index()];
}

void EventBus::Deliver(AnyEvent event) {
  if (!HasHandlerFor(event.type)) return;
  // This second reference makes ListToChange copy the list before any change made by a handler.
  const std::shared_ptr<HandlerList> handlers = genericHandlers[event.type.Index()];
  for (const EventHandler& handler : *handlers) event.Reach([&] { handler(event.message); });
}

void EventBus::AddHandler(const EventHandler& handler) {
  RemoveHandler(handler);
  ListToChange(handler.Type()).push_back(handler);
}

void EventBus::RemoveHandler(const EventHandler& handler) {
  if (!HasHandlerFor(handler.Type())) return;
  // The search must follow this call, which may put a copy in place of the list and so leave older
  // iterators pointing into the wrong one.
  HandlerList& handlers = ListToChange(handler.Type());
  const auto found = std::find(handlers.begin(), handlers.end(), handler);
  if (found == handlers.end()) return;
  // What the handler captured may unsubscribe others as it goes, so it must outlast the change of the list.
  const EventHandler removed = std::move(*found);
  handlers.erase(found);
}

EventBus::HandlerList& EventBus::ListToChange(const EventType& type) {
  // Slots in between stay null: a first subscription for index 5 on an empty bus makes 6 slots, of
  // which 0 to 4 have no list.
  if (type.Index() >= genericHandlers.size()) genericHandlers.resize(type.Index() + 1);
  std::shared_ptr<HandlerList>& handlers = genericHandlers[type.Index()];
  if (!handlers) {
    handlers = std::make_shared<HandlerList>();
  } else if (handlers.use_count() > 1) {
    handlers = std::make_shared<HandlerList>(*handlers);
  }
  return *handlers;
}

}  // namespace framework
