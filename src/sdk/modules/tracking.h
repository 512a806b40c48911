#pragma once

#include "native/modules/tracking.h"
#include "sdk/ystra_module.h"

namespace sdk {

// The sink of analytics events.
struct ITracking : public virtual IYstraModule {
  // One whole event, as JSON.
  virtual void TrackEvent(const std::string& data) = 0;
};

// The outside measurement service.
struct IFirebaseAnalytics : public virtual IYstraModule {
  virtual void SetCollectionEnabled(bool enabled) = 0;
  virtual void SetConsent(bool granted) = 0;
  virtual void LogEvent(const std::string& name,
                        const std::optional<std::vector<FirebaseAnalyticsEventParameter>>& parameters) = 0;
};

std::unique_ptr<ITracking> MakeTracking(const Needs& needs);
std::unique_ptr<IFirebaseAnalytics> MakeFirebaseAnalytics(const Needs& needs);

}  // namespace sdk
