#pragma once
// How a feature counts the rules' events towards what a win brings. It hears them as they are shown; but a win is
// booked at the winning move, so those that a show still holds back then are heard at once, and not again.
//
//   subscriptions += kit::ListenToCount<rules::CardClearedEvent>(bus, [this](const auto&) { ++cards; });

#include <functional>

#include "framework/events/event_bus.h"

namespace session {
struct EndGameData;
}

namespace kit {

[[nodiscard]] base::Subscription ListenToCount(framework::IEventBus& bus, framework::EventHandler count);

template <class Event, class Function>
[[nodiscard]] base::Subscription ListenToCount(framework::IEventBus& bus, Function count) {
  return ListenToCount(bus, framework::EventHandler::For<Event>(std::move(count)));
}

// For what is counted over a level and its retries. A win is heard in the step that books it, and a level that was
// given up when the player is home again.
[[nodiscard]] base::Subscription ListenForTheOutcome(framework::IEventBus& bus,
                                                     std::function<void(const session::EndGameData&)> count);

}  // namespace kit
