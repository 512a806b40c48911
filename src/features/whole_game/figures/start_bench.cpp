#include <fmt/core.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "app/testing/process.h"
#include "base/figure.h"
#include "engine/drawing/screen.h"
#include "engine/platform/files.h"
#include "engine/raster/bitmap.h"
#include "features/whole_game/testing/veteran.h"
#include "scenes/connecting_screen_controller.h"

namespace whole_game {
namespace {

constexpr char savesVariable[] = "OSTREL_MEASURED_SAVES";

// Frames follow each other at once, and two are rasterised: the connecting screen's and the last.
void StartUpTo(Veteran& player, std::string_view what, bool (*isThere)()) {
  player.BeginLaunch();
  player.Await("the connecting screen", [] {
    const auto cover = scenes::ConnectingScreenController::Instance();
    return cover && !cover->IsPlaying();
  });
  engine::Screen::Snapshot();
  player.Await(what, isThere);
  engine::Screen::Snapshot();
}

double SecondsToTheHomeScreen(const std::filesystem::path& saves) {
  Veteran player;
  app::Beginning later = Veteran::TheBusiestDay();
  later.date = *later.date + base::TimeSpan::FromHours(3);
  player.Prepare(later);
  std::filesystem::rename(saves, engine::Files::Data());
  StartUpTo(player, "the home screen", Veteran::IsAtHome);
  if (Veteran::LevelOrdinal() != Veteran::level) throw base::Error("These are not the veteran's saves.");
  return app::SecondsSinceProcessStart();
}

double FigureOfANewProcess(std::string_view name) {
  const std::string command = fmt::format("/proc/{}/exe {}", getpid(), name);
  const std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), &pclose);
  double value = 0;
  if (!output || std::fscanf(output.get(), "%*s %lf", &value) != 1) throw base::Error("The new process has failed.");
  return value;
}

// A new install, from the start of the process to the first frame of level 1.
FIGURE(start_seconds) {
  Veteran player;
  player.Prepare(Veteran::TheBusiestDay());
  StartUpTo(player, "level 1", Veteran::IsInLevel);
  return app::SecondsSinceProcessStart();
}

// The same for a player at level 75, to the home screen. This process makes the saves, and a second one starts from
// them.
FIGURE(home_start_seconds) {
  if (const char* saves = std::getenv(savesVariable)) return SecondsToTheHomeScreen(saves);
  Veteran player;
  player.Arrive();
  player.Quit();
  setenv(savesVariable, engine::Files::Data().c_str(), 1);
  const double seconds = FigureOfANewProcess("home_start_seconds");
  unsetenv(savesVariable);
  return seconds;
}

}  // namespace
}  // namespace whole_game
