/*
 * Describes how the game reports events and which tracking modules it sets up. `track_event` takes
 * an event as one string, while Firebase gets a name and a list of key and value pairs. Firebase
 * also has separate slots for collection and for consent.
 */
#pragma once

#include "native/api.h"

namespace native {

struct FirebaseAnalyticsEventParameter {
  Text Key;
  Text Value;
  NATIVE_RECORD(FirebaseAnalyticsEventParameter, Key, Value)
};
static_assert(LaidOut<FirebaseAnalyticsEventParameter>(16, {0, 8}));

struct AppsflyerConfig {
  bool DebugLogsEnabled = false;
  NATIVE_RECORD(AppsflyerConfig, DebugLogsEnabled)
};
// A lone `bool` aligns to 1, so nothing rounds the size up.
static_assert(LaidOut<AppsflyerConfig>(1, {0}));

struct TrackingApi : Api<ModuleId::Tracking> {
  SLOT(0, track_event, void(std::string data));
};

struct FirebaseAnalyticsApi : Api<ModuleId::FirebaseAnalytics> {
  SLOT(0, set_collection_enabled, void(bool enabled));
  SLOT(1, set_consent, void(bool granted));
  // The list crosses as an array and a separate 64-bit count, unlike a list inside a record, whose
  // count has 32 bits.
  SLOT(3, log_event, void(std::string name, Array<FirebaseAnalyticsEventParameter, "parameters">, Count<uint64_t>));
};

// Takes the developer key.
using AppsflyerApi = Api<ModuleId::Appsflyer, Text, AppsflyerConfig>;

// Takes the app's id and the project's.
using TrackingIdProviderApi = Api<ModuleId::TrackingIdProvider, int32_t, Text>;
using CorvelDeviceIdTrackerApi = Api<ModuleId::CorvelDeviceIdTracker>;

}  // namespace native
