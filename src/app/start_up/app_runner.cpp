/*
 * Leads the game from the boot scene to its first scene. OnStarted starts Run, which creates and
 * initializes the services behind the connecting screen, sets up the play mode, and waits until
 * the screen is opaque and the download complete. The compliance flow comes next, and only a
 * player it doesn't block gets notifications and a first scene. An exception while the services
 * are made ends the game through StartFailure.
 */
#include "app/app_context.h"
#include "app/start_up/start_failure.h"
#include "app/start_up/starting_scene_override.h"
#include "base/text.h"
#include "content/download_progress_controller.h"
#include "content/ostrel_addressable_service.h"
#include "contracts/audio/audio_service.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/application_events.h"
#include "device/compliance_hub_service.h"
#include "device/reminders/local_notifications_service.h"
#include "devtools/play_mode/play_mode_initializer.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "levels/data/starting_game_options.h"
#include "levels/ftue_service.h"
#include "scenes/connecting_screen_controller.h"
#include "scenes/scene_manager.h"
#include "sdk/host/device_info_service.h"
#include "session/core_scene_root.h"
#include "telemetry/funnel_steps.h"
#include "telemetry/generic_tracking.h"

namespace app {

using framework::ConsoleLog;
using scenes::OstrelScene;

// Stands in the boot scene, and leads from there to the home screen, or a new player straight into level 1.
class AppRunner final : public engine::Component {
 public:
  static void Describe(base::Describing<AppRunner>& type);

 protected:
  void OnStarted() override { Start(Run()); }

 private:
  base::Routine Run();
  base::Routine InitializeServices();
  void LoadFirstScene();

  OstrelAppContext::MonoServices monoServices;
  engine::Ref<scenes::ConnectingScreenController> connectionScreen;
  engine::Ref<content::OstrelAddressableDownloadProgressController> downloadProgressController;
};

// Nothing in this class assigns these fields. They have to be filled from the described data
// before OnStarted runs.
DESCRIBE(AppRunner) {
  type.FIELD(monoServices).FIELD(connectionScreen).FIELD(downloadProgressController);
}
COMPONENT(AppRunner);

namespace {

// LoadFirstScene passes only Core or Meta, so whatever isn't Meta opens the next level.
scenes::OSceneManager::Loading OpenFirstScene(OstrelScene scene) {
  if (scene == OstrelScene::Meta) return scenes::OSceneManager::LoadMetaAsync();
  Services::Audio().PlayTrack(audio::MusicTrackSelect::Auto);
  return session::CoreSceneRoot::OpenCoreSceneAndPlayNextLevel(std::make_shared<levels::StartingGameOptions>());
}

}  // namespace

base::Routine AppRunner::Run() {
  ConsoleLog::Info("PrintCommandLineArgs : " + base::Join(engine::App::Arguments(), "\n"));
  ConsoleLog::Info("[AppRunner] Starting...");
  co_yield InitializeServices();
  co_yield Services::CustomPlayModeInitializer().InitializePlayMode();
  while (!connectionScreen->IsOpaque() || !downloadProgressController->IsComplete()) co_yield base::nextFrame;
  telemetry::FunnelSteps::LoadingScreenShown.Track();
  Services::Ftue().SetApplicationAlreadyRun(true);

  auto& compliance = Services::GetService<device::IComplianceHubService>();
  // A custom play mode skips the flow, but the question whether the player is blocked is still
  // asked.
  if (!devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer) co_yield compliance.TriggerFlowAndWait();
  // Leaving here means that neither the LeavingBootSceneEvent nor a first scene follows. The
  // connecting screen must be hidden by hand, since no scene change will do it.
  if (compliance.IsBlocked()) {
    connectionScreen->PlayHideAnimation();
    co_return;
  }
  ConsoleLog::Info("[AppRunner] Notifications — starting...");
  Services::LocalNotificationsService().EnableNotifications();
  ConsoleLog::Info("[AppRunner] All consent services done");
  Services::EventBus().PublishToAll(scenes::LeavingBootSceneEvent{});

  auto& device = Services::DeviceInfoService();
  telemetry::TrackDeviceInfo(Services::Tracking(), device.GetHardwareOutputVolume(), device.DetectHeadset());
  LoadFirstScene();
}

// Without the services the player would look at the connecting screen for ever.
base::Routine AppRunner::InitializeServices() {
  // The context has to exist before Services is asked for anything. The screen's transition begins
  // before the long initialization, which it covers.
  try {
    OstrelAppContext& context = OstrelAppContext::Create(monoServices);
    connectionScreen->PlayTransitionAndWaitUntilAllowedToHide();
    downloadProgressController->Initialize(Services::RemoteContent());
    co_yield context.Initialize();
  } catch (...) {
    StartFailure::EndTheGame(std::current_exception());
    // Thrown on so that the lines below don't report a finished initialization. EndTheGame has
    // already noted the reason and asked the engine to quit.
    throw;
  }
  ConsoleLog::Info("[AppRunner] Initialization done...");
  telemetry::TrackGenericEvent(Services::Tracking(), "GameInitEvent", "AppRunnerInit");
}

void AppRunner::LoadFirstScene() {
  // A chosen scene wins over the player's level, and skips the event and the tracking below.
  if (const auto chosen = StartingSceneOverride::LoadSceneIfAny()) return connectionScreen->HideOnSceneChange(*chosen);
  // Ordinals count from 1: a new player at 1 goes to Core, one at 5 goes to Meta.
  const bool shouldSkipDirectlyToCore = Services::LevelProgression().LevelOrdinal() == 1;
  const OstrelScene scene = shouldSkipDirectlyToCore ? OstrelScene::Core : OstrelScene::Meta;
  const auto onLoaded = [scene] {
    Services::EventBus().PublishToAll(scenes::ApplicationLoadedEvent{scene});
    telemetry::TrackGenericEvent(Services::Tracking(), "GameInitEvent", "SceneLoaded");
  };
  // The handlers hold copies and no "this", since they may run after this method has returned.
  // When loading fails no scene change comes, so the screen has to be hidden here.
  const auto onFailure = [scene, cover = connectionScreen](const framework::IAsync<>& failed) {
    framework::Log::Error(fmt::format("[AppRunner] {} scene bundle failed to load: {}", base::TextOf(scene),
                                      base::MessageOf(failed.Error())));
    cover->PlayHideAnimation();
  };
  OpenFirstScene(scene).OnSuccess(onLoaded).OnFailure(onFailure);
  connectionScreen->HideOnSceneChange(scene);
}

}  // namespace app
