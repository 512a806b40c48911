#pragma once

#include "base/random.h"
#include "contracts/scenes/ostrel_scene.h"
#include "device/performance/performance_tracking_manager.h"
#include "device/quality/tier_detector.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"

namespace device {

struct PerformanceTrackingUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<PerformanceTrackingUserData>& type);

  // The share of scene loads that are measured.
  float SamplingRate = 0.1f;
};

// What goes with every performance event.
struct PerformanceExtraInfo {
  static void Describe(base::Describing<PerformanceExtraInfo>& type);

  std::string appVersion;
  std::string operatingSystem;
  std::string deviceModel;
  std::string graphicsDeviceName;
  double screenRefreshRate = 0;
  std::string tier;
  std::string detectionType;
  std::string countryCode;
  int64_t gameRoundId = 0;
  int32_t levelOrdinal = 0;
  int32_t maliGpuCoreCount = -1;
};

// For some scenes, by lot, measures the load and then the frames until the next load. It also brings the quality
// profiles into the game.
class YstraPerformanceTrackingService final : public framework::StartingService, public virtual base::IDisposable {
 public:
  explicit YstraPerformanceTrackingService(framework::Persisted<PerformanceTrackingUserData> userData);

  std::string PerformanceExtraInfoString() const;
  void Dispose() override { subscriptions.Dispose(); }

 private:
  using Context = BelgorPerformanceMetricContextId;

  base::Routine Start() override;
  void OnSceneLoadingStarted(const scenes::SceneLoadingStartedEvent& event);
  void OnSceneChanged(const scenes::SceneChangedEvent& event);
  void OnTierDetected(DetectedTier detected);
  void UseFrameMetricsFor(int targetFps);

  framework::Persisted<PerformanceTrackingUserData> userData;
  PerformanceTrackingManager* manager = nullptr;
  PerformanceExtraInfo extraInfo;
  // Its own, so that measuring changes nothing in the game's chance.
  base::Random lots;
  bool doIHaveToTrackPerformance = false;
  std::optional<Context> currentlyTrackingScene;
  int previousTargetFPS = 0;
  framework::CompositeDisposable subscriptions;
};

}  // namespace device
