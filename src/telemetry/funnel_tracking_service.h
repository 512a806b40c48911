#pragma once

#include <filesystem>
#include <memory>
#include <string_view>

#include "base/clock.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

class IFunnelTrackingService : public virtual base::Object {
 public:
  virtual void Track(std::string_view funnelName, std::string_view stepName, int32_t ordinal) = 0;
};

// Sends each step with the seconds since the one before.
class FunnelTrackingService final : public IFunnelTrackingService {
 public:
  FunnelTrackingService(ITrackingService& tracking, const base::ITimeProvider& time)
      : tracking(tracking), time(time), lastFunnelStepTime(time.UtcNow()) {}

  void Track(std::string_view funnelName, std::string_view stepName, int32_t ordinal) override;
  void BumpLastFunnelStepTimeToNow() { lastFunnelStepTime = time.UtcNow(); }

 private:
  ITrackingService& tracking;
  const base::ITimeProvider& time;
  base::DateTime lastFunnelStepTime;
};

// Also writes the steps of one run into a file, a line each. The shipped game doesn't use it.
class FunnelTrackingToFileDecorator final : public IFunnelTrackingService {
 public:
  FunnelTrackingToFileDecorator(std::shared_ptr<IFunnelTrackingService> inner, std::filesystem::path outputFilePath);

  void Track(std::string_view funnelName, std::string_view stepName, int32_t ordinal) override;

 private:
  std::shared_ptr<IFunnelTrackingService> inner;
  std::filesystem::path outputFilePath;
};

// Into "FunnelEvents.txt" in the working directory.
std::shared_ptr<IFunnelTrackingService> AlsoDumpToFile(std::shared_ptr<IFunnelTrackingService> service);
std::shared_ptr<IFunnelTrackingService> AlsoDumpToFileIfInEditor(std::shared_ptr<IFunnelTrackingService> service);

}  // namespace telemetry

SERVICE_GETTER(FunnelTracking, telemetry::IFunnelTrackingService)
