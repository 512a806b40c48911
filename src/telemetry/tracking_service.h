#pragma once

#include <string>

#include "contracts/services.h"
#include "framework/context/game_service.h"

namespace telemetry {

// Where every analytics event ends.
class ITrackingService : public virtual framework::IGameService {
 public:
  // Made once for each installation, so that one player's events can be joined.
  virtual std::string FunnelId() const = 0;
  // Takes one whole envelope; see event_builders.h.
  virtual void TrackEvent(const std::string& data) = 0;
};

}  // namespace telemetry

SERVICE_GETTER(Tracking, telemetry::ITrackingService)
