#pragma once

#include <map>

#include "device/performance/performance_recorder.h"

namespace device {

// The analytics backend knows both by their numbers.
ENUM(BelgorPerformanceMetricContextId, STARTUP_SCREEN = 0, MAIN_SCENE = 1, GAMEPLAY = 2, LOBBY = 3, SHOP = 4, NONE = 50)
ENUM(BelgorPerformanceMetricId, FPS = 0, MEMORY_RESERVED = 1, BATTERY_LEVEL = 2, LOADING_TIME = 3, GPU_TIME = 25,
     FRAME_RENDERING_TIME = 26, MEMORY_CONSUMED = 29, STD_REAL_FPS = 100, STD_PLAYER_LOOP_CPU_TIME = 103)

// Turns recordings and loading times into tracking events. A context has one of each at a time: a second start changes
// nothing, and a stop without a start sends nothing.
class PerformanceTrackingManager {
 public:
  using Context = BelgorPerformanceMetricContextId;
  using EventSender = std::function<void(const std::string& event)>;

  // The one that the start-up has made, if any.
  static PerformanceTrackingManager* Current();

  // It begins with the metrics STD_FPS, STD_Memory and STD_Battery.
  explicit PerformanceTrackingManager(EventSender send);

  // For recordings that start from now on.
  void AddCustomPerformanceMetric(BelgorPerformanceMetricId id, PerformanceMetric metric);
  void RemovePerformanceMetricByName(const std::string& name);

  void StartPerformanceRecording(Context context, float periodInSeconds);
  // Sends an event for each metric.
  void StopPerformanceRecording(Context context, const std::string& extraInfo);

  // The last pause of the game doesn't count.
  void StartLoadingTimeMeasurement(Context context);
  void StopLoadingTimeMeasurement(Context context, const std::string& extraInfo);

  // Sends the time since the start, and what machine this is.
  void StartupScreenAppears(const std::string& extraInfo) const;
  void TrackGraphicsTier(const std::string& detectionMethod, const std::string& detectedTier,
                         const std::string& extraInfo) const;

 private:
  struct Recording {
    std::unique_ptr<PerformanceRecorder> recorder;
    float startUpTime = 0;
  };
  struct Loading {
    float time = 0;
    // While paused, when that began; afterwards, how long it was.
    float pauseTime = 0;
  };

  void OnPause(bool isPaused);
  void SendLoadingTime(Context context, float seconds, const std::string& extraInfo) const;

  EventSender send;
  PerformanceModuleConfig moduleConfig;
  std::map<std::string, BelgorPerformanceMetricId> nameIdMap;
  std::map<Context, Recording> recordings;
  std::map<Context, Loading> loadings;
  base::Subscription pauses;
};

}  // namespace device
