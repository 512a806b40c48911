#include "app/program.h"

#include "app/start_up/app_restarter.h"
#include "device/crashes/error_clients.h"
#include "engine/core/loop.h"
#include "engine/core/scenes.h"
#include "scenes/scene_names.h"

namespace app {

void StartProgram() {
  device::ErrorClient::StartBoth();
  engine::Scenes::Load(scenes::GetSceneName(scenes::OstrelScene::Boot));
}

void EndProgram() {
  AppReStarter::TearDownAtOnce();
  engine::Loop::Reset();
}

}  // namespace app
