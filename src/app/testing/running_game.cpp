/*
 * Runs the whole program inside a test process and lets a test launch, quit, kill and restart it.
 * A launch sets up the machine and starts the program, then steps frames until it leaves the boot
 * scene, where the player's preparation is applied, and on until a scene is uncovered. Two flags
 * make each half of the preparation run once per Prepare, so later launches carry on from the data
 * folder. The clock, the features and the SDK library are shared by the process; the constructor
 * sets them up and the destructor puts them back.
 */
#include "app/testing/running_game.h"

#include <fmt/core.h>

#include <cmath>

#include "app/program.h"
#include "app/start_up/app_restarter.h"
#include "app/start_up/start_failure.h"
#include "app/testing/write_watcher.h"
#include "base/features.h"
#include "base/random.h"
#include "base/text.h"
#include "contracts/scenes/application_events.h"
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

// The hook below is registered for the whole process, so this flag confines its effect to the life
// of a RunningGame.
bool doesClockFollowFrames = false;

void AdvanceClock() {
  // Unscaled time keeps the clock going at its usual rate when the game slows or stops its own
  // time.
  if (doesClockFollowFrames) base::Clock::Advance({std::llround(engine::Time::UnscaledDelta() * base::ticksPerSecond)});
}

const engine::PhaseHook advanceClock(engine::Phase::Input, &AdvanceClock);

}  // namespace

RunningGame::RunningGame() {
  doesClockFollowFrames = true;
  base::Features::RunOnly({});
  base::SharedRandom() = base::Random(1);
  sdk::Control().Reset();
  sdk::Control().Command("accounts.seed", std::to_string(GTEST_FLAG_GET(random_seed)));
  // The library asks through this function each time, so a clock moved by PassTime moves the
  // library's time with it.
  sdk::Control().SetClock([] { return base::Clock::UtcNow().ToUnixMilliseconds(); });
}

RunningGame::~RunningGame() {
  // The program ends first, while the library and the features are still as it has known them.
  Quit();
  sdk::Control().Reset();
  doesClockFollowFrames = false;
  base::Features::RunAll();
}

void RunningGame::Prepare(const Beginning& beginning) {
  if (isRunning) throw base::InvalidOperationError("The game runs already.");
  prepared = beginning;
  // Clearing both flags makes the next launch apply the new beginning, to the world and to the
  // player alike.
  isWorldSetUp = false;
  isPlayerSetUp = false;
  if (Includes(beginning.features, all)) {
    base::Features::RunAll();
  } else {
    base::Features::RunOnly(beginning.features);
  }
  if (beginning.date) base::Clock::Set(*beginning.date);
  // Without a zone, the local one stays as it was.
  if (beginning.zone.empty()) return;
  const base::TimeZone* zone = base::TimeZone::Find(beginning.zone);
  if (!zone) throw base::InvalidOperationError("There is no time zone called " + beginning.zone);
  base::TimeZone::SetLocal(*zone);
}

void RunningGame::Launch(std::vector<std::string> arguments) {
  BeginLaunch(std::move(arguments));
  // Once the player is set up, nothing has to happen on leaving boot, and the wait for the scene
  // is enough.
  if (!isPlayerSetUp) LeaveBoot();
  Await("the first scene", ShowsAScene);
}

void RunningGame::BeginLaunch(std::vector<std::string> arguments) {
  SetUpMachine();
  if (!std::exchange(isWorldSetUp, true)) Preparation::RunAll(Preparation::When::BeforeTheLaunch, prepared);
  // Kept for KillAtEveryWrite, which launches again with the same command line.
  lastArguments = arguments;
  engine::App::SetArguments(std::move(arguments));
  // The library reads the process's own command line.
  sdk::Control().SetOffline(engine::App::IsProvided("-simulateOffline"));
  if (const auto link = engine::App::Option("-openLink")) sdk::Control().Command("process.open_link", *link);
  isRunning = true;
  StartProgram();
}

void RunningGame::LeaveBoot(const std::function<void()>& action) {
  // The event bus is reached through the services, so they must stand before anything can listen
  // on it.
  Await("the services", [] { return Services::TryGetService<scenes::OSceneManager>() != nullptr; });
  bool hasLeft = false;
  // The listener refers to locals of this method and ends with it. The action runs before the
  // preparation, which is skipped if an earlier launch has done it.
  const base::Subscription leaving = Services::EventBus().Listen<scenes::LeavingBootSceneEvent>([&] {
    hasLeft = true;
    if (action) action();
    if (!std::exchange(isPlayerSetUp, true)) Preparation::RunAll(Preparation::When::OnLeavingBoot, prepared);
  });
  Await("the first scene", [&hasLeft] { return hasLeft; });
}

void RunningGame::Quit() {
  // A second call does nothing, so a test may quit by itself and leave the destructors to call
  // this again.
  if (!std::exchange(isRunning, false)) return;
  engine::App::AnnounceQuit();
  EndProgram();
}

void RunningGame::Kill() {
  const auto data = engine::Files::Data();
  // The copy is taken before the program ends and then replaces the folder, so whatever is written
  // during the shutdown is lost, as in a real kill. Unlike Quit, this doesn't announce the end to
  // the game.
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

int RunningGame::KillAtEveryWrite(const std::function<void()>& stretch, const std::function<void()>& check) {
  // The watcher lives only inside this function, so it is gone before the launches below begin to
  // write.
  const std::vector<Moment> moments = [&stretch] {
    WriteWatcher watcher;
    stretch();
    watcher.Look();
    return watcher.Moments();
  }();
  if (moments.size() < 2) throw base::InvalidOperationError("The stretch has written nothing.");

  // The first moment is not counted as a write: four moments mean launches after writes 1, 2 and
  // 3, and the answer 3. The loop stops at the first failure, though the answer still counts all
  // writes.
  for (size_t i = 1; i < moments.size() && !testing::Test::HasFailure(); ++i) {
    SCOPED_TRACE(
        fmt::format("Killed after write {} of {}: {}", i, moments.size() - 1, base::Join(moments[i].written, ", ")));
    // Quitting comes before restoring, since a program that still runs could write over the
    // restored files.
    Quit();
    moments[i].Restore();
    // An error becomes a failure here, while the trace above still tells after which write it
    // happened.
    try {
      Launch(lastArguments);
      check();
    } catch (const base::Error& error) {
      ADD_FAILURE() << error.what();
    }
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Logged: " << error;
  }
  return static_cast<int>(moments.size()) - 1;
}

void RunningGame::PassTime(base::TimeSpan span) {
  base::Clock::Advance(span);
  if (isRunning) Step();
}

std::filesystem::path RunningGame::ServerFolder() {
  return engine::Files::Data() / "ystra/nonSynced/server";
}

bool RunningGame::ShowsAScene() {
  // These come first because the checks below need a scene manager, which is missing early in a
  // launch.
  if (AppReStarter::IsRestarting() || !Services::TryGetService<scenes::OSceneManager>()) return false;
  return scenes::OSceneManager::GetCurrentScene() != scenes::OstrelScene::Boot &&
         !scenes::OSceneManager::I().IsLoadingInProgress() &&
         !scenes::ConnectingScreenController::Instance()->IsShown();
}

void RunningGame::Await(std::string_view what, const std::function<bool()>& condition, float atMostSeconds) {
  const auto cannotStart = [] { return engine::App::ExitCode() == EXIT_FAILURE; };
  bool isMet = false;
  // A failed start ends the wait at once and is reported with its own reason instead of a timeout.
  // The condition's last result is kept, so it is not asked again after the run.
  RunUntil([&] { return (isMet = condition()) || cannotStart(); }, atMostSeconds);
  if (isMet) return;
  throw base::Error(cannotStart() ? StartFailure::Reason() : fmt::format("Waited in vain for {}.", what));
}

}  // namespace app
