#pragma once

#include <string>

#include "framework/persistence/persisted.h"
#include "telemetry/tracking_service.h"

namespace sdk {

class IYstraService;

struct TrackingServiceUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<TrackingServiceUserData>& type);

  std::string persistedFunnelId;
  bool printTrackingMessages = false;
};

// Hands events to the SDK's tracking module. Without the module they are dropped, and the game starts all the same.
class YstraTrackingService final : public telemetry::ITrackingService,
                                   private framework::ServiceWithPersistedData<TrackingServiceUserData> {
 public:
  explicit YstraTrackingService(framework::Persisted<TrackingServiceUserData> data) : ServiceWithPersistedData(data) {}

  std::string FunnelId() const override { return funnelId; }
  void TrackEvent(const std::string& data) override;

  bool IsInitialized() const override { return ystra != nullptr; }
  base::Routine Initialize() override;

 private:
  IYstraService* ystra = nullptr;
  std::string funnelId;
};

}  // namespace sdk
