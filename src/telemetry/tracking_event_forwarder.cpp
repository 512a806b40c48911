/*
 * Hands events of the game's bus to the tracking rows, which subscribe to a private bus instead.
 * Initialize subscribes the round's handler and the rows first and then waits for the tracking
 * service; until that is ready, events are dropped with a warning.
 */
#include "telemetry/tracking_event_forwarder.h"

#include <algorithm>

#include "base/object.h"
#include "contracts/session/level_events.h"
#include "telemetry/tracking_rows.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

base::Routine TrackingEventForwarder::Initialize() {
  internalSubscriptions.Subscribe<session::GameRoundIdCreatedEvent>(
      [this](const auto& event) { BeginRound(event.GameRoundId); });
  for (const TrackingRow* row : TrackingRow::All()) row->subscribe(internalSubscriptions);

  while (!Services::Tracking().IsInitialized()) co_yield base::nextFrame;
  isInitialized = true;
}

void TrackingEventForwarder::PostProcess(framework::AnyEvent event) {
  // The skip goes by type, not by single event, and lasts until BeginRound clears the list.
  if (!internalSubscriptions.HasHandlerFor(event.type) || std::ranges::count(trackedAhead, &event.type) > 0) return;
  // Whoever has published it has nothing to do with tracking, so a row's error is only reported.
  event.isForAll = true;
  if (IsInitialized()) return internalSubscriptions.Deliver(event);
  framework::GlobalContext::GetLogger("Tracking")
      .Warning("Tracking not initialized, will not track: " + base::NameOf(event.type.Key()));
}

void TrackingEventForwarder::TrackAhead(const std::vector<framework::AnyEvent>& heldBack) {
  for (const framework::AnyEvent& event : heldBack) PostProcess(event);
  // A loop of its own: a type noted during the first would make PostProcess skip a second
  // held-back event of that type.
  for (const framework::AnyEvent& event : heldBack) trackedAhead.push_back(&event.type);
}

void TrackingEventForwarder::BeginRound(int64_t id) {
  trackedAhead.clear();
  // Has to precede the next line, which overwrites the id.
  lastGameRoundId = gameRoundId;
  gameRoundId = id;
  outOfCardsPerGameRoundCount = 0;
}

}  // namespace telemetry
