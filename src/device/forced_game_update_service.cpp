#include "device/forced_game_update_service.h"

#include "contracts/scenes/ostrel_scene.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/platform/app.h"
#include "engine_support/coroutines/waits.h"
#include "sdk/current_run_configuration.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/lifecycle.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/unasked.h"

namespace device {
namespace {

void SetForcedGameUpdateApplicationVersion() {
  sdk::RunConfiguration().ForcedGameUpdateApplicationVersion = engine::App::Version();
}

}  // namespace

base::Routine ForcedGameUpdateService::Initialize() {
  co_yield engine_support::WaitForServices<sdk::IYstraService, framework::ILocalizationProvider>();
  // A module that has waited for its first use reads the version now.
  SetForcedGameUpdateApplicationVersion();
  if (sdk::IForcedGameUpdate* module = ystra.Sdk().ForcedGameUpdate()) {
    module->RegisterCallback([this](const std::string& url) { OnForcedGameUpdateCallback(url); }, handler);
  }
  isInitialized = true;
}

void ForcedGameUpdateService::OnForcedGameUpdateCallback(const std::string& redirectUrl) {
  ShowPopup(redirectUrl);
  sceneChanges =
      Services::EventBus().Listen<scenes::SceneChangedEvent>([this, redirectUrl] { ShowPopup(redirectUrl); });
}

// Anew in each scene: the start of a level closes all popups, and the home screen's own wait only for one of its time.
void ForcedGameUpdateService::ShowPopup(const std::string& redirectUrl) {
  tutorials.ExitTutorialState();
  if (popup) ui::PopupManager::Instance().Close(popup->Owner());
  // The address comes from the server. The engine opens nothing but web and store addresses.
  const auto openStore = [redirectUrl] { engine::App::OpenAddress(redirectUrl); };
  popup = ui::ShowGenericButtonPopup(ui::Localization::Get("General.ForcedGameUpdate.Title"),
                                     ui::Localization::Get("General.ForcedGameUpdate.Message"),
                                     ui::Localization::Get("General.ForcedGameUpdate.Button"), openStore, false);
  ui::MarkAsUnasked(popup->Owner());
}

}  // namespace device
