#pragma once
// Tracking that follows from the events on the game's bus. Each folder adds its own, at namespace level:
//
//   const TrackingRow equipped([](const CardBackEquippedEvent& event) { TrackCardBackEquipped(...); });
//
// A row runs after all subscribers of its event have, and only once the tracking service is ready. Its error is
// reported, and reaches no publisher.

#include <functional>
#include <string>

#include "base/registry.h"
#include "framework/events/event_bus.h"
#include "telemetry/gui_ids_fwd.h"

namespace telemetry {

struct TrackingRow : base::Registry<TrackingRow> {
  // Of the rows for one event, the lower order runs first. The level's own have 0.
  template <class Function>
  TrackingRow(Function track, int order = 10, base::Origin origin = base::Origin::current())
      : TrackingRow(origin, order, +track) {}

  int order;
  std::function<void(framework::IEventBus&)> subscribe;

 private:
  template <class Event>
  TrackingRow(base::Origin origin, int order, void (*track)(const Event&))
      : Registry(origin),
        order(order),
        subscribe([track](framework::IEventBus& bus) { bus.Subscribe<Event>(track); }) {}
};

// A feature's text at one position of the event "game_level_info".
struct LevelInfoValue : base::Registry<LevelInfoValue> {
  LevelInfoValue(size_t position, std::string (*text)(), base::Origin origin = base::Origin::current())
      : Registry(origin), position(position), text(text) {}

  size_t position;
  std::string (*text)();
};

// The details with which scrolling in a place is tracked. A list may name only a place that has them.
struct ScrollDetails : base::Registry<ScrollDetails> {
  ScrollDetails(GuiPlace place, std::string (*details)(), base::Origin origin = base::Origin::current())
      : Registry(origin), place(place), details(details) {}

  GuiPlace place;
  std::string (*details)();
};

}  // namespace telemetry
