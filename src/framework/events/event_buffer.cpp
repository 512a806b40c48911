/*
 * Holds copies of events until ProcessBufferedEvents takes the whole batch and calls the callback
 * of each event whose predicate accepts that batch. Types registered without a callback are
 * collected too, so that predicates can see them.
 */
#include "framework/events/event_buffer.h"

#include <algorithm>

#include "base/errors.h"
#include "framework/context/global_context.h"

namespace framework {

EventBuffer::EventBuffer() : EventBuffer(GlobalContext::Get()) {}

bool EventBuffer::DoesNotExist(const EventType& type, const Events& events) {
  return std::ranges::count(events, &type, &BufferedEvent::type) == 0;
}

void EventBuffer::AddCallback(PredicatedCallback added) {
  const EventType& type = added.callback.Type();
  // `type` outlives the move of `added`, since it refers to the one static object of that event
  // type.
  if (eventTypeToPredicatedCallbacks.emplace(&type, std::move(added)).second) return;
  throw base::Error("A callback for the event " + base::FullNameOf(type.Key()) + " can only be registered once");
}

void EventBuffer::ProcessBufferedEvents() {
  // Taking the batch out first lets callbacks publish into an empty buffer without disturbing this
  // loop.
  const Events batch = std::exchange(bufferedEvents, {});
  for (const BufferedEvent& event : batch) {
    const auto found = eventTypeToPredicatedCallbacks.find(event.type);
    if (found == eventTypeToPredicatedCallbacks.end()) continue;
    // A copy, since the callback may dispose the buffer.
    const PredicatedCallback entry = found->second;
    if (entry.predicate(batch)) entry.callback(event.message.get());
  }
}

void EventBuffer::Dispose() {
  eventTypeToPredicatedCallbacks.clear();
  subscriptions.clear();
}

}  // namespace framework
