#pragma once

#include "telemetry/tracking_service.h"

namespace telemetry {

// For a context without the SDK: it drops every event.
class NoopTrackingService final : public ITrackingService {
 public:
  std::string FunnelId() const override { return "00000000-0000-0000-0000-000000000000"; }
  void TrackEvent(const std::string& /*data*/) override {}

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override {
    isInitialized = true;
    co_return;
  }

 private:
  bool isInitialized = false;
};

}  // namespace telemetry
