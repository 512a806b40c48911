/*
 * Sends onboarding steps with the whole seconds since the previous one. FunnelEvent::Track hands
 * its three values to the registered service; FunnelTrackingService measures, sends and then
 * restarts the interval, and a decorator can wrap it to copy the steps to a file as well.
 */
#include "telemetry/funnel_tracking_service.h"

#include <fmt/core.h>

#include <fstream>

#include "base/numbers.h"
#include "telemetry/event_builders.h"
#include "telemetry/funnel_event.h"

namespace telemetry {

void FunnelEvent::Track() const {
  Services::FunnelTracking().Track(FunnelName, StepName, StepOrdinal);
}

void FunnelTrackingService::Track(std::string_view funnelName, std::string_view stepName, int32_t ordinal) {
  // Before the first step this counts from the service's construction, or from a later bump.
  const double seconds = (time.UtcNow() - lastFunnelStepTime).TotalSeconds();
  tracking.TrackEvent(AutoCompletingBuilder::PellarDuvedodozOnboardingFunnel({
      .clientTimestamp = time.GetUnixTimeInMilliseconds(),
      .funnelName = std::string(funnelName),
      .stepName = std::string(stepName),
      .stepOrdinal = ordinal,
      .stepDuration = static_cast<int64_t>(base::RoundToEven(seconds)),
      .onboardingVersion = "pt2",
  }));
  // Must come after the duration is taken, or that would be about 0.
  BumpLastFunnelStepTimeToNow();
}

FunnelTrackingToFileDecorator::FunnelTrackingToFileDecorator(std::shared_ptr<IFunnelTrackingService> inner,
                                                             std::filesystem::path outputFilePath)
    : inner(std::move(inner)), outputFilePath(std::move(outputFilePath)) {
  // With an error code, remove doesn't throw on failure, and a missing old file is no problem.
  std::error_code ignored;
  std::filesystem::remove(this->outputFilePath, ignored);
}

void FunnelTrackingToFileDecorator::Track(std::string_view funnelName, std::string_view stepName, int32_t ordinal) {
  inner->Track(funnelName, stepName, ordinal);
  // Opened and closed for each step, so earlier lines are already written if the game stops.
  std::ofstream(outputFilePath, std::ios::app) << fmt::format("{}, {}, {}\n", funnelName, stepName, ordinal);
}

std::shared_ptr<IFunnelTrackingService> AlsoDumpToFile(std::shared_ptr<IFunnelTrackingService> service) {
  return std::make_shared<FunnelTrackingToFileDecorator>(std::move(service), "FunnelEvents.txt");
}

std::shared_ptr<IFunnelTrackingService> AlsoDumpToFileIfInEditor(std::shared_ptr<IFunnelTrackingService> service) {
  return framework::GlobalContext::IsInBelgorEditor ? AlsoDumpToFile(std::move(service)) : service;
}

}  // namespace telemetry
