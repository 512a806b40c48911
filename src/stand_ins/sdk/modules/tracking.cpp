#include "native/modules/tracking.h"

#include "stand_ins/sdk/json_lines.h"
#include "stand_ins/sdk/module.h"

namespace stand_ins {
namespace {

constexpr size_t maxEventFileSize = 2 << 20;

// Events go into a file and no further. The command "file" answers its path.
struct Tracking : Module {
  using Api = TrackingApi;

  void Start() {
    Serve(Api::track_event, [this](const std::string& event) { events.Append(event); });
    AddCommand("file", [this](const std::string&) { return events.File().string(); });
  }

  JsonLines events{world->DataFile("tracking.jsonl"), maxEventFileSize};
};

struct FirebaseAnalytics : Module {
  using Api = FirebaseAnalyticsApi;

  void Start() {
    Accept(Api::set_collection_enabled);
    Accept(Api::set_consent);
    Accept(Api::log_event);
  }
};

}  // namespace

EXPORT_MODULE(Tracking, tracking)
EXPORT_ANDROID_MODULE(FirebaseAnalytics, firebase_analytics)

}  // namespace stand_ins
