/*
 * Sends one store event: the app version, country, session id and next sequence number come first,
 * then the fields of the caller.
 */
#include "economy/store/store_tracker.h"

#include "engine/platform/app.h"

namespace economy {

void StoreTracker::Track(std::string_view triggerName, std::initializer_list<telemetry::Argument> fields) {
  constexpr int32_t trackingVersion = 3;
  telemetry::Generic("YSTRAStoreEvent", triggerName, trackingVersion)
      .With({engine::App::Version(), countryCode, storeSessionId, ++trackingSequence})
      .With(fields)
      .Track(tracking);
}

}  // namespace economy
