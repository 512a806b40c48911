#include "app/testing/running_game.h"

#include <fmt/core.h>

#include <cmath>

#include "app/program.h"
#include "app/start_up/app_restarter.h"
#include "base/random.h"
#include "contracts/services.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "scenes/connecting_screen_controller.h"
#include "scenes/scene_manager.h"
#include "sdk/testing/sdk_fixture.h"

namespace app {
namespace {

bool doesClockFollowFrames = false;

void AdvanceClock() {
  if (doesClockFollowFrames) base::Clock::Advance({std::llround(engine::Time::UnscaledDelta() * base::ticksPerSecond)});
}

const engine::PhaseHook advanceClock(engine::Phase::Input, &AdvanceClock);

}  // namespace

RunningGame::RunningGame() {
  doesClockFollowFrames = true;
  base::SharedRandom() = base::Random(1);
  sdk::Control().Reset();
  sdk::Control().SetClock([] { return base::Clock::UtcNow().ToUnixMilliseconds(); });
}

RunningGame::~RunningGame() {
  Quit();
  sdk::Control().Reset();
  doesClockFollowFrames = false;
}

void RunningGame::Launch(std::vector<std::string> arguments) {
  BeginLaunch(std::move(arguments));
  Await("the first scene", ShowsAScene);
}

void RunningGame::BeginLaunch(std::vector<std::string> arguments) {
  SetUpMachine();
  engine::App::SetArguments(std::move(arguments));
  // The library reads the process's own command line.
  sdk::Control().SetOffline(engine::App::IsProvided("-simulateOffline"));
  isRunning = true;
  StartProgram();
}

void RunningGame::Quit() {
  if (!std::exchange(isRunning, false)) return;
  engine::App::AnnounceQuit();
  EndProgram();
}

void RunningGame::Kill() {
  const auto data = engine::Files::Data();
  const auto lastMoment = Folder() / "killed";
  std::filesystem::copy(data, lastMoment, std::filesystem::copy_options::recursive);
  isRunning = false;
  EndProgram();
  engine::Files::Delete(data);
  std::filesystem::rename(lastMoment, data);
}

void RunningGame::RestartInPlace() {
  AppReStarter::RestartAndLoadBootScene();
  Await("the restart", ShowsAScene);
}

bool RunningGame::ShowsAScene() {
  if (AppReStarter::IsRestarting() || !Services::TryGetService<scenes::OSceneManager>()) return false;
  return scenes::OSceneManager::GetCurrentScene() != scenes::OstrelScene::Boot &&
         !scenes::OSceneManager::I().IsLoadingInProgress() &&
         !scenes::ConnectingScreenController::Instance()->IsShown();
}

void RunningGame::Await(std::string_view what, const std::function<bool()>& condition, float atMostSeconds) {
  if (!RunUntil(condition, atMostSeconds)) throw base::Error(fmt::format("Waited in vain for {}.", what));
}

}  // namespace app
