#include "app/program.h"

#include "app/start_up/app_restarter.h"
#include "base/errors.h"
#include "engine/core/loop.h"
#include "engine/core/scenes.h"
#include "framework/logging.h"
#include "scenes/scene_names.h"
#include "sdk/native_allocations.h"

namespace app {
namespace {

void LogFailedCallback(const std::exception_ptr& error, const std::string& debugInfo) {
  framework::ConsoleLog::Error("YSTRA callback exception info: " + debugInfo + "\n" + base::FullText(error));
}

}  // namespace

void StartProgram() {
  // Without a handler, an error in any answer of the SDK would end the process.
  sdk::NativeAllocationsManager::SetCallbackExceptionExitHandler(LogFailedCallback);
  engine::Scenes::Load(scenes::GetSceneName(scenes::OstrelScene::Boot));
}

void EndProgram() {
  AppReStarter::TearDownAtOnce();
  engine::Loop::Reset();
  sdk::NativeAllocationsManager::SetCallbackExceptionExitHandler({});
}

}  // namespace app
