/*
 * Forwards analytics events and measurement settings to the native functions in TrackingApi and
 * FirebaseAnalyticsApi. Both classes add no state of their own and are reached through the
 * factories at the end.
 */
#include "sdk/modules/tracking.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Tracking final : Wrapper<ITracking, TrackingApi> {
  using Wrapper::Wrapper;

  void TrackEvent(const std::string& data) override { Call(Api::track_event, data); }
};

struct FirebaseAnalytics final : Wrapper<IFirebaseAnalytics, FirebaseAnalyticsApi> {
  using Wrapper::Wrapper;

  void SetCollectionEnabled(bool enabled) override { Call(Api::set_collection_enabled, enabled); }

  void SetConsent(bool granted) override { Call(Api::set_consent, granted); }

  void LogEvent(const std::string& name,
                const std::optional<std::vector<FirebaseAnalyticsEventParameter>>& parameters) override {
    // The optional is passed on unopened, so an absent list and an empty one stay different
    // values.
    Call(Api::log_event, name, parameters);
  }
};

}  // namespace

std::unique_ptr<ITracking> MakeTracking(const Needs& needs) {
  return std::make_unique<Tracking>(needs);
}

std::unique_ptr<IFirebaseAnalytics> MakeFirebaseAnalytics(const Needs& needs) {
  return std::make_unique<FirebaseAnalytics>(needs);
}

}  // namespace sdk
