/*
 * Starts the game by loading the boot scene and, at its end, resets the loop and leaves the save
 * helpers.
 */
#include "app/program.h"

#include "app/start_up/app_restarter.h"
#include "app/start_up/start_failure.h"
#include "device/crashes/error_clients.h"
#include "engine/core/loop.h"
#include "engine/core/scenes.h"
#include "framework/persistence/disk_reserve.h"
#include "framework/persistence/save_together.h"
#include "scenes/scene_names.h"

namespace app {

void StartProgram() {
  // Comes first, so a start that ends here loads no scene.
  if (StartFailure::EndsTheGameThatCannotSave()) return;
  device::ErrorClient::StartBoth();
  engine::Scenes::Load(scenes::GetSceneName(scenes::OstrelScene::Boot));
}

void EndProgram() {
  AppReStarter::TearDownAtOnce();
  engine::Loop::Reset();
  framework::SaveSteps::Leave();
  framework::DiskReserve::Leave();
}

}  // namespace app
