/*
 * Brings the game into the state that a preset file describes, over up to three starts.
 * SwitchPlayModeByCommandLine must run before the services are registered, since its flag chooses
 * between the real initializer and an empty one. `stage` and `applied` live outside the
 * initializer, so they outlast a restart in place and tell the next start where to go on. Each
 * start before the last moves `stage` on and then waits for the restart to cut it off.
 */
#include "devtools/play_mode/play_mode_initializer.h"

#include "base/json.h"
#include "base/run_reporting.h"
#include "base/type.h"
#include "contracts/devtools/play_mode.h"
#include "contracts/scenes/application_events.h"
#include "devtools/play_mode/preset_clock.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "framework/calendar/time_provider_with_offset.h"
#include "framework/context/build_flags.h"
#include "framework/context/registration.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/control.h"

namespace devtools {
namespace {

using Preset = CustomPlayModeSettings;

constexpr float secondsToReachTheServer = 5;

// Features look at the level and the clock as they start, and the server lists events by the level that it was sent.
// So a preset takes three starts, with restarts in place between them.
enum class Stage { Clearing, LevelAndClock, AllElse, Done };
Stage stage = Stage::Clearing;
// As it was when its steps ran. The file may have changed since.
std::optional<Preset> applied;

// All three go back together. A stage left at Done would make the initializer pass over the next
// preset.
const engine::ResetHook forgetThePlayMode([] {
  stage = Stage::Clearing;
  applied.reset();
  Preset::UseCustomPlayModeInitializer = false;
});

void ReadThePreset() {
  const std::string file = engine::App::Option("-playMode").value_or("");
  const auto text = engine::Files::Read(file);
  if (!text) throw base::IoError("There is no preset " + file);
  base::ReadJsonStrictly(base::TypeOf<Preset>(), &Settings::CustomPlayMode(), *text, base::mappedJson, file);
}

void CheckThePreset() {
  // Called only for its failure: an offset that can't be worked out throws here, before any data
  // has been cleared.
  TimeOffset(Settings::CustomPlayMode());
  for (const PlayModeStep* step : PlayModeStep::All()) {
    if (step->check) step->check(Settings::CustomPlayMode());
  }
}

// A new account too: the server's record of the old one would come back.
void ClearLocalData() {
  Services::GetService<player_data::PlayerDataService>().ResetPlayersDataToInitialValues();
  sdk::Control().Command("identity.start_over");
}

void SetTheClock() {
  const base::TimeSpan offset = TimeOffset(Settings::CustomPlayMode());
  Services::PlayerData().GetPersistedData<framework::TimeProviderWithOffsetUserData>().Update({offset});
  // The offset is captured by value and the time is read at each call, so the shifted clock goes
  // on running.
  sdk::Control().SetClock([offset] { return (base::Clock::UtcNow() + offset).ToUnixMilliseconds(); });
}

void RunSteps(bool thoseOfTheLevel) {
  for (const PlayModeStep* step : PlayModeStep::All()) {
    // Each step belongs to exactly one of the two passes: orders up to and including
    // lastOfTheLevel run with true, the later ones with false.
    if ((step->order <= PlayModeStep::lastOfTheLevel) == thoseOfTheLevel) step->apply(Settings::CustomPlayMode());
  }
}

void RepeatTheSwitches() {
  for (const PlayModeStep* step : PlayModeStep::All()) {
    // Uses the copy in `applied`, so a restart repeats what was really set, whatever the settings
    // hold by now.
    if (step->isRepeated) step->apply(*applied);
  }
}

// Never finishes by itself. It holds the start here, so that nothing after it runs on a half-made
// state.
base::Routine WaitForTheRestart() {
  while (true) co_yield base::nextFrame;
}

struct EmptyCustomPlayModeInitializer final : ICustomPlayModeInitializer {
  base::Routine InitializePlayMode() override { co_return; }
};

class CustomPlayModeInitializer final : public ICustomPlayModeInitializer {
 public:
  base::Routine InitializePlayMode() override {
    // Comes before the check for Done, because it is meant for the restarts after the preset is
    // complete.
    if (applied) RepeatTheSwitches();
    if (stage == Stage::Done) co_return;
    if (!IsThePresetSound()) {
      // A preset that can't be read or fails a check is given up, so later restarts don't try it
      // again. `applied` stays empty and no event is published.
      stage = Stage::Done;
      co_return;
    }
    // Without clearLocalData, Clear returns at once with the stage moved on, and the next line
    // follows in the same start. Such a preset takes two starts.
    if (stage == Stage::Clearing) co_yield Clear();
    if (stage == Stage::LevelAndClock) co_yield SetLevelAndClock();
    stage = Stage::Done;
    RunSteps(false);
    applied = Settings::CustomPlayMode();
    Services::EventBus().Publish(CustomPlayModeInitializedEvent{});
  }

 private:
  static bool IsThePresetSound() {
    bool isSound = false;
    base::RunReporting([&isSound] {
      ReadThePreset();
      CheckThePreset();
      // Set last, so a throw from reading or checking leaves it false.
      isSound = true;
    });
    return isSound;
  }

  static base::Routine Clear() {
    // Moved on before the wait, since nothing after the wait runs. Otherwise each start would
    // clear the data again.
    stage = Stage::LevelAndClock;
    if (!Settings::CustomPlayMode().clearLocalData) co_return;
    ClearLocalData();
    co_yield WaitForTheRestart();
  }

  static base::Routine SetLevelAndClock() {
    stage = Stage::AllElse;
    SetTheClock();
    RunSteps(true);
    // The level should reach the server before the restart, which is why unsent data is waited
    // for. After 5 seconds the restart goes ahead anyway, so being offline doesn't block the
    // preset.
    const float deadline = engine::Time::RealNow() + secondsToReachTheServer;
    while (Services::PlayerDataSync().IsAnythingDirty() && engine::Time::RealNow() < deadline) co_yield base::nextFrame;
    Services::EventBus().Publish(scenes::RestartRequestedEvent{});
    co_yield WaitForTheRestart();
  }
};

const framework::ServiceGroup services("devtools/play_mode", [](framework::Registration& game) {
  if (Preset::UseCustomPlayModeInitializer) {
    game.Add<ICustomPlayModeInitializer, CustomPlayModeInitializer>();
  } else {
    game.Add<ICustomPlayModeInitializer, EmptyCustomPlayModeInitializer>();
  }
});

}  // namespace

bool SwitchPlayModeByCommandLine() {
  // A release build ignores the option and keeps the empty initializer.
  Preset::UseCustomPlayModeInitializer =
      !framework::GlobalContext::IsReleaseBuild && engine::App::IsProvided("-playMode");
  return Preset::UseCustomPlayModeInitializer;
}

}  // namespace devtools
