/*
 * Holds what store events share: a session id made at construction and a counter raised before
 * each event, so the first carries 1.
 */
#pragma once

#include <initializer_list>
#include <string>

#include "base/digest.h"
#include "telemetry/generic_tracking.h"

namespace economy {

// Numbers the "YSTRAStoreEvent"s of one run of the game.
class StoreTracker {
 public:
  explicit StoreTracker(telemetry::ITrackingService& tracking) : tracking(tracking) {}

  void Track(std::string_view triggerName, std::initializer_list<telemetry::Argument> fields = {});
  std::string FunnelId() const { return tracking.FunnelId(); }

  // Events tracked before YstraStoreService::Initialize sets this carry an empty country.
  std::string countryCode;

 private:
  telemetry::ITrackingService& tracking;
  std::string storeSessionId = base::NewGuid();
  int32_t trackingSequence = 0;
};

}  // namespace economy
