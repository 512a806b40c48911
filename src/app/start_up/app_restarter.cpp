/*
 * Takes the running game down in layers and loads the boot scene again. Restart is a routine:
 * scenes go first, then root objects and effects, then services and bootstrapper, and last the
 * static object, with a pause after each of the first three layers. TearDownAtOnce runs the same
 * helpers in one call, but neither unloads scenes nor touches the restarting flag. That flag is
 * kept in kit and turns away a second request. The old connecting screen outlives the restart and
 * hosts the routine that retires it.
 */
#include "app/start_up/app_restarter.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "app/app_context.h"
#include "app/start_up/singleton_entiva.h"
#include "contracts/services.h"
#include "engine/core/loop.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine_support/scriptor/static_scriptor.h"
#include "engine_support/startup/bootstrapper.h"
#include "framework/flows/action_flow.h"
#include "kit/home/home_screen.h"
#include "scenes/connecting_screen_controller.h"
#include "scenes/scene_names.h"
#include "ui/bursts/effect_manager.h"
#include "ui/popups/popup_manager.h"

namespace app {
namespace {

using framework::ConsoleLog;
using scenes::ConnectingScreenController;

constexpr float pauseSeconds = 1;
constexpr float secondsToWaitForNewScreen = 10;
constexpr std::string_view dummyScene = "DummyScene";
constexpr std::string_view staticObject = "StaticObject";
// The services still need these while they are disposed. The lifecycle goes with the SDK.
constexpr std::array<std::string_view, 6> keptObjects{"Bootstrapper(Clone)", staticObject,   "[YSTRA] Lifecycle",
                                                      "ConnectingScreen",    "WardelClient", "FellmarkClient"};

// With no queue registered this does nothing, so it can also run when the services are gone.
void SuspendFlows() {
  if (auto* queue = Services::TryGetService<framework::IActionQueueExecutor>()) queue->Suspend();
}

base::Routine UnloadAllScenes() {
  ConsoleLog::Info("Unloading all scenes");
  // The names are taken before the dummy scene is made, so it isn't among them and stays loaded
  // while the others go, last listed first.
  const std::vector<std::string> loaded = engine::Scenes::Loaded();
  engine::Scenes::CreateEmpty(dummyScene);
  for (const std::string& scene : loaded | std::views::reverse) co_yield base::ToRoutine(engine::Scenes::Unload(scene));
}

void DestroyObjects() {
  ConsoleLog::Info("EffectManager.Destroy");
  ui::EffectManager::Destroy();
  ConsoleLog::Info("SingletonEntiva.Clear");
  SingletonEntiva::Clear();
  for (const auto& object : engine::Scenes::Roots(engine::Which::All)) {
    if (std::ranges::find(keptObjects, object->Name()) == keptObjects.end()) object->DestroyNow();
  }
}

// The context goes first because its services still use the kept objects while they are disposed.
// Only then may the bootstrapper's object go.
void DestroyServicesAndSdk() {
  ConsoleLog::Info("GlobalContext.Set(null)");
  OstrelAppContext::Destroy();
  if (const auto bootstrapper = engine_support::Bootstrapper::Instance()) bootstrapper->Owner().DestroyNow();
}

void DestroyStaticObject() {
  if (const auto object = engine::SceneObject::FindNamed(staticObject, engine::Which::All)) object->DestroyNow();
  engine_support::StaticScriptor::ResetStatics();
}

// The old screen covers the gap until the new boot scene's own is fully there.
base::Routine RetireConnectingScreen(engine::Ref<ConnectingScreenController> oldScreen) {
  const float deadline = engine::Time::RealNow() + secondsToWaitForNewScreen;
  // Until the new screen registers, the instance is either none or still the old screen, and both
  // mean waiting.
  while (!ConnectingScreenController::Instance() || ConnectingScreenController::Instance() == oldScreen) {
    if (engine::Time::RealNow() > deadline) {
      ConsoleLog::Error("Boot scene ConnectingScreen never became active, keeping the old one as the last camera");
      co_return;
    }
    co_yield base::nextFrame;
  }
  // At least one frame passes before the new screen is first asked whether it is opaque.
  do {
    co_yield base::nextFrame;
  } while (!ConnectingScreenController::Instance()->IsOpaque());
  oldScreen->Owner().Destroy();
}

base::Routine Restart() {
  const auto oldScreen = ConnectingScreenController::Instance();
  oldScreen->PlayTransitionAndWaitUntilAllowedToHide();
  SuspendFlows();
  // Popups outlive their scene, and would go on handing rewards to a header that is gone.
  ui::PopupManager::Instance().CloseAll();
  co_yield UnloadAllScenes();
  co_yield engine::Wait::Seconds(pauseSeconds);
  DestroyObjects();
  co_yield engine::Wait::Seconds(pauseSeconds);
  DestroyServicesAndSdk();
  co_yield engine::Wait::Seconds(pauseSeconds);
  // No co_yield stands between this and the load, so the routine gives up no frame with the flag
  // down and the boot scene not yet asked for.
  kit::SetAppRestarting(false);
  DestroyStaticObject();

  ConsoleLog::Info("Loading Boot scene");
  engine::Scenes::Load(scenes::GetSceneName(scenes::OstrelScene::Boot));
  oldScreen->Start(RetireConnectingScreen(oldScreen));
}

}  // namespace

void AppReStarter::RestartAndLoadBootScene() {
  if (IsRestarting()) {
    ConsoleLog::Error("Restart is already in progress!");
    return;
  }
  // Set before the routine starts, so that a second request in the same frame is already refused.
  kit::SetAppRestarting(true);
  engine::StartRoutine(Restart());
}

bool AppReStarter::IsRestarting() {
  return kit::IsAppRestarting();
}

void AppReStarter::TearDownAtOnce() {
  SuspendFlows();
  DestroyObjects();
  DestroyServicesAndSdk();
  DestroyStaticObject();
}

}  // namespace app
