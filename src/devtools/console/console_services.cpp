/*
 * Ties the console to the game's life. One service turns bus events into scopes: Everywhere once
 * the context is ready, then Home or Level as scenes change. The other puts the console's screen
 * template into the world.
 */
#include "devtools/console/console_services.h"

#include "content/ostrel_addressable_service.h"
#include "contracts/scenes/ostrel_scene.h"
#include "devtools/console/cmd.h"
#include "devtools/console/device_console_ui.h"
#include "engine/assets/assets.h"
#include "engine/core/loop.h"
#include "engine/templates/template.h"
#include "engine_support/coroutines/waits.h"
#include "framework/context/registration.h"

namespace devtools {
namespace {

using framework::CommandScope;
using framework::GlobalContext;
using scenes::OstrelScene;

// Built by the first call of CMD::Instance. After the reset hook drops it, the next call builds a
// fresh one.
std::unique_ptr<CMD> console;
const engine::ResetHook forgetConsole([] { console.reset(); });

// Leaves both scopes without asking which was entered. The sets of Everywhere stay through the
// load.
void OnSceneLoadingStarted(const scenes::SceneLoadingStartedEvent&) {
  Commands().Leave(CommandScope::Home);
  Commands().Leave(CommandScope::Level);
}

// Meta brings in Home and Core brings in Level; another scene enters neither.
void OnSceneChanged(const scenes::SceneChangedEvent& event) {
  if (event.NewScene == OstrelScene::Meta) Commands().Enter(CommandScope::Home);
  if (event.NewScene == OstrelScene::Core) Commands().Enter(CommandScope::Level);
}

void CloseConsoleWindow() {
  if (const auto window = DeviceConsoleUI::Find()) window->Hide();
}

// Registered in a release build too, where Initialize skips the template but still reports the
// service as ready.
const framework::ServiceGroup screen("devtools/screen",
                                     [](framework::Registration& game) { game.Add<InGameConsoleService>(); });

const framework::ServiceGroup commands("devtools/console", [](framework::Registration& game) {
  if (!GlobalContext::IsReleaseBuild) game.Add<CorvelConsoleService>();
});

}  // namespace

CMD& CMD::Instance() {
  if (!console) console = std::make_unique<CMD>();
  return *console;
}

base::Routine CorvelConsoleService::Initialize() {
  auto& bus = Services::EventBus();
  // A set may ask any service, so it waits until all are ready.
  subscriptions +=
      bus.Listen<framework::ContextInitializationFinished>([] { Commands().Enter(CommandScope::Everywhere); });
  subscriptions += bus.Listen<scenes::SceneLoadingStartedEvent>(&OnSceneLoadingStarted);
  subscriptions += bus.Listen<scenes::SceneChangedEvent>(&OnSceneChanged);
  subscriptions += bus.Listen<framework::CloseCheatPanelEvent>([] { CloseConsoleWindow(); });
  isInitialized = true;
  co_return;
}

void CorvelConsoleService::Dispose() {
  subscriptions.Dispose();
  // There is nothing to leave if no console was built or the reset hook has already dropped it.
  if (console) Commands().LeaveAll();
}

base::Routine InGameConsoleService::Initialize() {
  // The template is fetched only after the wait, since the asset lookup comes right behind it.
  co_yield engine_support::WaitForServices<content::IOstrelAddressableService>();
  if (!GlobalContext::IsReleaseBuild) engine::Assets::Get<engine::Template>("devtools/console")->Instantiate();
  isInitialized = true;
}

}  // namespace devtools
