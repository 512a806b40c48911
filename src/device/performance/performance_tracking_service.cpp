/*
 * Decides at each scene load, by drawing a lot, whether to measure it, and drives the tracking
 * manager accordingly. OnSceneLoadingStarted ends the recording of the scene being left, draws the
 * lot and starts the loading time; OnSceneChanged ends the loading time and starts the recording
 * of the new scene. Both rely on the flag and the context kept between the two events. Start has
 * to run first, since it fetches the manager that the handlers use. The extra information fills up
 * as the country, the tier and the game round become known, and goes out as JSON in the state it
 * has at that moment.
 */
#include "device/performance/performance_tracking_service.h"

#include "base/json.h"
#include "base/text.h"
#include "base/type.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_events.h"
#include "device/quality/profile_manager.h"
#include "engine/core/scenes.h"
#include "engine/platform/app.h"
#include "engine/platform/sensors.h"
#include "engine/templates/template.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/resources/required_resource.h"
#include "framework/context/registration.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/device_info.h"
#include "telemetry/event_builders.h"
#include "telemetry/tracking_service.h"

namespace device {

DESCRIBE(PerformanceTrackingUserData) {
  type.FIELD(SamplingRate);
}

DESCRIBE(PerformanceExtraInfo) {
  type.FIELD(appVersion).FIELD(operatingSystem).FIELD(deviceModel).FIELD(graphicsDeviceName).FIELD(screenRefreshRate);
  type.FIELD(tier)
      .FIELD(detectionType)
      .FIELD(countryCode)
      .FIELD(gameRoundId)
      .FIELD(levelOrdinal)
      .FIELD(maliGpuCoreCount);
}

namespace {

using namespace telemetry::AutoCompletingBuilder;
using enum BelgorPerformanceMetricContextId;
using enum BelgorPerformanceMetricId;
using scenes::OstrelScene;

constexpr float periodInSeconds = 30;

struct FrameMetric {
  BelgorPerformanceMetricId id;
  PerformanceMetric metric;
};

// For durations, where more is worse. The bottom limit keeps its default, the lowest float, so a
// small value is never a hiccup.
HiccupDetectionConfig Above(float limit) {
  return {.upperLimit = limit, .secondsToStartReporting = 2};
}

// For rates, where less is worse. Here it is the upper limit that stays out of reach.
HiccupDetectionConfig Below(float limit) {
  return {.bottomLimit = limit, .secondsToStartReporting = 2};
}

std::vector<FrameMetric> FrameMetrics(bool at30) {
  using namespace recorders;
  using Thresholds = std::vector<float>;
  // Thresholds must ascend, because a sample goes to the first one it doesn't exceed. Hiccup
  // limits depend on the target as well: a real frame rate is too low below 25 at a target of 30,
  // and below 45 otherwise. The last metric has no limits, so no hiccups are looked for in it.
  return {
      {STD_REAL_FPS,
       {"STD_REAL_FPS", RealFps, 1, false, at30 ? Thresholds{18, 22, 25, 27} : Thresholds{18, 22, 25, 30, 55},
        Below(at30 ? 25 : 45)}},
      {STD_PLAYER_LOOP_CPU_TIME,
       {"STD_PLAYER_LOOP_CPU_TIME", PlayerLoopCPUTime, 1, false,
        at30 ? Thresholds{25, 33.33f, 40, 45.45f, 55.56f} : Thresholds{6.6f, 10, 16.66f, 33.33f, 40},
        Above(at30 ? 40 : 20)}},
      {GPU_TIME,
       {"STD_GPU_TIME", NotMeasured, 1, false,
        at30 ? Thresholds{18, 25, 33.33f, 40} : Thresholds{6.6f, 10, 16.66f, 33.33f}, Above(at30 ? 35 : 20)}},
      {FRAME_RENDERING_TIME,
       {"STD_FRAME_RENDERING_TIME", FrameRenderingTime, 1, false,
        at30 ? Thresholds{5, 10, 15} : Thresholds{2.5f, 5, 7.5f}}},
  };
}

// Scenes other than these three share NONE, so they also share its one recording and its one
// loading time.
BelgorPerformanceMetricContextId ContextOf(OstrelScene scene) {
  if (scene == OstrelScene::Boot) return STARTUP_SCREEN;
  if (scene == OstrelScene::Meta) return MAIN_SCENE;
  return scene == OstrelScene::Core ? GAMEPLAY : NONE;
}

void TrackConsumedMemory(OstrelScene scene) {
  sdk::IDeviceInfo* device = Services::GetService<sdk::IYstraService>().Sdk().DeviceInfo();
  // Goes straight to the tracking service and not through the manager. Only Core counts as
  // GAMEPLAY here; every other scene is sent as MAIN_SCENE, Boot included.
  Services::Tracking().TrackEvent(PerformanceMetricSingleValue2(
      {Services::TimeProvider().GetUnixTimeInSeconds(), static_cast<int32_t>(MEMORY_CONSUMED),
       static_cast<int32_t>(scene == OstrelScene::Core ? GAMEPLAY : MAIN_SCENE), device->GetConsumedMemoryMb(), ""}));
}

void TrackActiveProfiles() {
  // A profile change before tracking is ready is skipped and not sent later.
  if (!Services::Tracking().IsInitialized()) return;
  Services::Tracking().TrackEvent(Yx_Profile_Info(
      {0, ProfileManager::Instance().ActiveProfileNames(), "", "", "", "", engine::Scenes::Active(), ""}));
}

const framework::ServiceGroup services("device/performance", [](framework::Registration& game) {
  game.Add<YstraPerformanceTrackingService>(game.Saved<PerformanceTrackingUserData>());
});

}  // namespace

YstraPerformanceTrackingService::YstraPerformanceTrackingService(
    framework::Persisted<PerformanceTrackingUserData> userData)
    : userData(userData), lots(static_cast<int32_t>(base::Clock::UtcNow().ticks % INT32_MAX)) {
  const engine::DeviceRecord& machine = engine::App::Device();
  // Fills the first five members in the order of their declaration, so reordering
  // PerformanceExtraInfo would mix them up. The others keep their defaults until Start or an event
  // sets them.
  extraInfo = {engine::App::Version(), machine.operatingSystem, machine.model, machine.graphics,
               engine::ReadRefreshRate()};
  // Lower case lets the search match any spelling. For other graphics the core count stays at -1.
  const std::string graphics = base::ToLower(machine.graphics);
  if (graphics.find("mali") != std::string::npos || graphics.find("immortalis") != std::string::npos) {
    extraInfo.maliGpuCoreCount = HWCapabilities::GetMaliGPUCoreCount();
  }
}

std::string YstraPerformanceTrackingService::PerformanceExtraInfoString() const {
  return base::ToJson(extraInfo);
}

base::Routine YstraPerformanceTrackingService::Start() {
  co_yield engine_support::WaitForServices<sdk::IYstraService, sdk::IDeviceInfoService, telemetry::ITrackingService>();
  // Must come before the subscriptions, because their handlers use the manager.
  manager = PerformanceTrackingManager::Current();
  // Set before the first event, so that the start-up event already carries the country.
  extraInfo.countryCode = Services::DeviceInfoService().GetCountryCode();
  manager->StartupScreenAppears(PerformanceExtraInfoString());
  // Leaves STD_Memory as the only metric from the manager's constructor. The frame metrics join it
  // when the first measured scene is entered.
  manager->RemovePerformanceMetricByName("STD_FPS");
  manager->RemovePerformanceMetricByName("STD_Battery");

  framework::IEventBus& bus = Services::EventBus();
  subscriptions += bus.Listen<&YstraPerformanceTrackingService::OnSceneLoadingStarted>(this);
  subscriptions += bus.Listen<&YstraPerformanceTrackingService::OnSceneChanged>(this);
  subscriptions += bus.Listen<session::GameRoundIdCreatedEvent>([this](const auto& event) {
    extraInfo.gameRoundId = event.GameRoundId;
    extraInfo.levelOrdinal = Services::LevelProgression().LevelOrdinal();
  });
  subscriptions += ProfileManager::Instance().OnChanged.Subscribe(TrackActiveProfiles);
  subscriptions += DeviceTierProvider::OnTierDetected.Subscribe([this](DetectedTier tier) { OnTierDetected(tier); });
  // Comes last, so that a profile change or a tier raised by the new object finds its subscription
  // in place.
  engine_support::Resource<engine::Template>("ProfileManagerBootstrapper")->Instantiate();
}

void YstraPerformanceTrackingService::OnSceneLoadingStarted(const scenes::SceneLoadingStartedEvent& event) {
  // Clears the context while reading it, so a recording is stopped once, even if the next load
  // isn't measured.
  if (const auto context = std::exchange(currentlyTrackingScene, std::nullopt)) {
    manager->StopPerformanceRecording(*context, PerformanceExtraInfoString());
  }
  // With a rate of 0.1, a draw of 0.07 is measured and one of 0.4 isn't. The result holds until
  // the next load starts.
  doIHaveToTrackPerformance = lots.NextDouble() < userData.Value().SamplingRate;
  if (doIHaveToTrackPerformance) manager->StartLoadingTimeMeasurement(ContextOf(event.NewScene));
}

void YstraPerformanceTrackingService::OnSceneChanged(const scenes::SceneChangedEvent& event) {
  if (!doIHaveToTrackPerformance) return;
  currentlyTrackingScene = ContextOf(event.NewScene);
  // Finds the measurement only because both handlers derive the context from NewScene in the same
  // way. It is stopped before the steps below, so their time doesn't count as loading.
  manager->StopLoadingTimeMeasurement(*currentlyTrackingScene, PerformanceExtraInfoString());
  TrackConsumedMemory(event.NewScene);
  // A limit of 0 or less is treated as 60. The metrics have to be exchanged before the recording
  // starts, since a change applies only to later recordings.
  UseFrameMetricsFor(engine::App::FrameLimit() > 0 ? engine::App::FrameLimit() : 60);
  manager->StartPerformanceRecording(*currentlyTrackingScene, periodInSeconds);
}

void YstraPerformanceTrackingService::UseFrameMetricsFor(int targetFps) {
  // The stored target begins at 0 and the one passed in is positive, so the first call always goes
  // on. Later calls do work only when the target has changed.
  if (std::exchange(previousTargetFPS, targetFps) == targetFps) return;
  for (const auto& [id, metric] : FrameMetrics(targetFps == 30)) {
    // Takes the metric out under its name first, so that the new thresholds replace the old.
    manager->RemovePerformanceMetricByName(metric.Name);
    manager->AddCustomPerformanceMetric(id, metric);
  }
}

void YstraPerformanceTrackingService::OnTierDetected(DetectedTier detected) {
  // Stored before the string is built, so this event carries the tier in its extra information
  // too, as do all later ones.
  extraInfo.tier = base::TextOf(detected.tier);
  extraInfo.detectionType = base::TextOf(detected.detectionType);
  manager->TrackGraphicsTier(extraInfo.detectionType, extraInfo.tier, PerformanceExtraInfoString());
}

}  // namespace device
